/*
 * Walks one lead, 林晚, from a door visit through the pool, a follow-up, a reminder and a hand-over
 * to conversion into a customer. The steps share one page and the data left on the server, so they
 * have to run in this order and a failure in one leaves nothing for the next to work on. A
 * part-timer does the first six steps; the salesman then signs in on the same page and has to find
 * what was noted.
 */
import type { Page } from '@playwright/test'
import {
  button,
  choosePicture,
  detailHead,
  expect,
  field,
  isAt,
  partTimer,
  person,
  row,
  salesman,
  test,
  top,
} from '../app'
import { convertLead } from '../sales'
import { workbench } from '../workbench'

const clues = '/sub-packages/clues/pages/clues'
const sweeps = '/sub-packages/sweep-floor/page/sweep-floor'

/**
 * Found by the customer's name, so the same locator serves the visit list, the pool and the
 * personal lead lists. It means whichever of them is on top at that moment.
 */
const card = (page: Page) => top(page).locator('.c-page-list', { hasText: '林晚' })
const latestFollowUp = (page: Page) => top(page).locator('.c-time-line article').first()
const openTile = (page: Page, name: string) => top(page).getByText(name, { exact: true }).first().tap()

/**
 * The button labelled with the current list opens the choice, so `from` must be the list that is
 * showing now.
 */
async function switchList(page: Page, from: string, to: string): Promise<void> {
  await button(page, from).tap()
  await button(page, to).tap()
}

test('a visit at a door becomes a customer', async ({ page, signIn }) => {
  test.setTimeout(120_000)

  await test.step('a part-timer records the visit', async () => {
    await signIn(partTimer)
    await openTile(page, '扫楼')
    await button(page, '新增').tap()
    await row(page, '小区/乡村').tap()
    await top(page).getByText('花园小区', { exact: true }).tap()
    // Nobody types the address: it comes with the chosen estate, so this also waits until that
    // choice has reached the form.
    await expect(field(page, '详细地址')).toHaveValue('花园路1号')
    await field(page, '联系人').fill('林晚')
    await button(page, '毛坯房').tap()
    await button(page, '提交').tap()
    await isAt(page, `${sweeps}/sweep-floor-list`)
    await button(page, '排序').tap()
    await button(page, '创建时间降序').tap()
    await expect(card(page)).toContainText('待处理')
  })

  await test.step('with a phone it becomes a lead', async () => {
    await card(page).getByRole('heading').tap()
    await button(page, '编辑').tap()
    await field(page, '电话').fill('13711110001')
    await button(page, '提交').tap()
    await isAt(page, `${sweeps}/sweep-floor-detail`)
    await expect(top(page).getByText('已转化')).toBeVisible()
    await button(page, '回到工作台').tap()
    await isAt(page, workbench)
  })

  await test.step('it lands in the pool and is grabbed', async () => {
    await openTile(page, '线索')
    await switchList(page, '我的线索', '公海')
    await card(page).getByRole('button', { name: '抢单' }).tap()
    // Waits for the card to leave the pool. Without this, the next lookup by name could still hit
    // the pool's card.
    await expect(card(page)).toHaveCount(0)
    await switchList(page, '公海', '我的线索')
    await card(page).getByRole('heading').tap()
    await expect(detailHead(page)).toContainText('跟进中')
  })

  await test.step('it is followed up with a picture', async () => {
    await button(page, '添加记录').tap()
    await top(page).getByRole('textbox').fill('#首次沟通 周六来看样')
    await choosePicture(page)
    // The counter shows that the picture has been taken into the form before the record is
    // submitted.
    await expect(top(page).getByText('1/9')).toBeVisible()
    await button(page, '提交').tap()
    await expect(latestFollowUp(page)).toContainText('周六来看样')
  })

  await test.step('it is given a reminder', async () => {
    await button(page, '更多').tap()
    await button(page, '提醒').tap()
    await row(page, '预约时间').tap()
    // The label's date changes daily, so only its ending is matched.
    await top(page)
      .getByText(/日 明天$/)
      .tap()
    await button(page, '确定').tap()
    await button(page, '设置提醒').tap()
    await expect(detailHead(page).getByRole('img', { name: '有提醒' })).toBeVisible()
  })

  await test.step('it is handed on to a salesman', async () => {
    await button(page, '指派').tap()
    await top(page).getByRole('searchbox').fill('李二')
    await page.keyboard.press('Enter')
    await person(page, '李二').last().tap()
    await button(page, '确定 · 1').tap()
    await isAt(page, `${clues}/clues`)
  })

  await test.step('he finds all that was noted, and converts it', async () => {
    await signIn(salesman)
    await openTile(page, '线索')
    await card(page).getByRole('heading').tap()
    await expect(latestFollowUp(page).getByRole('button', { name: '图片1' })).toBeVisible()
    await top(page).getByRole('tab', { name: '基础信息' }).tap()
    await button(page, '展开').tap()
    await expect(top(page).getByText('毛坯房')).toBeVisible()
    await convertLead(page)
    await expect(detailHead(page)).toContainText('林晚')
    // Converting ends on the customer's page. Going back reveals the lead, and the same
    // `detailHead` now reads its status.
    await page.goBack()
    await expect(detailHead(page)).toContainText('已转化')
  })
})

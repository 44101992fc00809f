/*
 * Drives the referrer screens in a browser: making types, adding referrers, paging through their
 * leads and deleting a type. Small helpers work on whatever page is on top, so a test has to be on
 * the right screen before it calls them. Some tests put their data straight into the server with a
 * signed-in token and only then open the page. Recorders of requests are started before the taps
 * that they are to catch, and are read after a visible result has shown that the request is done.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  expect,
  inSheet,
  isAt,
  leader,
  owner,
  partTimer,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  scrollToEnd,
  signedIn,
  swipeRow,
  tab,
  test,
  toast,
  top,
} from '../app'
import { swipeAndTap } from '../touch'

const pages = '/sub-packages/referrer/pages/referrer'
const list = `${pages}/referrer-list`

const referrers = (page: Page) => top(page).locator('.c-yield-row')
const cards = (page: Page) => top(page).locator('.c-page-list')
const switchTo = (page: Page, text: string) => top(page).locator('.page-foot').getByText(text).tap()
const confirm = (page: Page) =>
  top(page).locator('.c-bare-dialog').getByRole('button', { name: '确定' }).tap()

/**
 * Leaves the form open and unsaved, so that a test can correct a field or add a type before it
 * calls confirm.
 */
async function fillReferrer(page: Page, name: string, phone: string): Promise<void> {
  await button(page, '新增').tap()
  await row(page, '姓名').locator('input').fill(name)
  await row(page, '手机号').locator('input').fill(phone)
}

async function saveType(page: Page, name: string): Promise<void> {
  await top(page).getByPlaceholder('推荐官类型').fill(name)
  await button(page, '确认').tap()
}

test('a new company makes a type and adds its first referrers', async ({ page, server, signIn }) => {
  await registerCompany(server, '13700000802')
  await signIn('13700000802', list)
  await expect(top(page)).toContainText('还没有推荐官')
  await switchTo(page, '设置')
  await button(page, /标签管理/).tap()
  await button(page, '新建标签组').tap()
  // Two spaces count as no name. The next try, ' 邻居 ', is listed without the spaces around it.
  await saveType(page, '  ')
  await expect(toast(page)).toHaveText('未填写标签类型名称')
  await saveType(page, ' 邻居 ')
  await expect(swipeRow(page, '邻居')).toContainText('邻居(0)无')
  await button(page, '返回').tap()
  await switchTo(page, '推荐官')

  // Starts before the first attempt. The refused phone number of six digits must send nothing, or
  // added[1] below would not be the post for 安心.
  const added = postsTo(page, '/referrer/addOrUpdate')
  await fillReferrer(page, 'R&D#1', '135000')
  await confirm(page)
  await expect(toast(page)).toHaveText('请输入正确的手机号')
  await row(page, '手机号').locator('input').fill('1350000')
  await row(page, '设置标签').tap()
  // Nothing is picked in the sheet: confirming it takes the one type there is, which the row of
  // the referrer then shows as 邻居.
  await inSheet(page, '确定').tap()
  await confirm(page)
  await expect(referrers(page)).toHaveText([/R&D#1.*1350000邻居关联线索：0 ;成交客户：0/])

  await fillReferrer(page, '安心', '1350001')
  await confirm(page)
  // Chinese names are filed by their pinyin, so 安心 stands under A, before R&D#1 under R, though it
  // was added later.
  await expect(top(page).locator('.van-index-anchor')).toHaveText(['A', 'R'])
  await expect(top(page)).toContainText('共2名推荐官')
  expect(added[1]).toEqual({ name: '安心', phone: '1350001', clue_referrer_tag_id: '' })

  await referrers(page).last().tap()
  await expect(top(page).locator('.page-head')).toContainText('R&D#1-推荐官')
  await expect(top(page)).toContainText('暂无关联线索')
})

test('a referrer whose reply was lost is added once, and another one after him', async ({ page, signIn }) => {
  await signIn(owner, list)
  // The server gets the request and stores the referrer, but the page sees a failed one. With
  // times set to 1, the second confirm goes through untouched.
  await page.route(/referrer\/addOrUpdate/, route => route.fetch().then(() => route.abort()), { times: 1 })
  await fillReferrer(page, ' 安心 ', '13500010001')
  await confirm(page)
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await expect(referrers(page).filter({ hasText: '安心' })).toHaveCount(1)
  // The form is still open after the error, so the same entry is sent a second time, and the
  // server must not store it twice.
  await confirm(page)
  await expect(toast(page)).toHaveText('添加成功')
  await fillReferrer(page, '安平', '13500010002')
  await confirm(page)
  // One row for 安心 and one for 安平. A second 安心 from the repeated post would make three.
  await expect(referrers(page).filter({ hasText: /安心|安平/ })).toHaveCount(2)
})

test('a name is full with six characters, not with six letters of its pinyin', async ({ page, signIn }) => {
  await signIn(owner, list)
  await fillReferrer(page, '', '')
  await row(page, '姓名').locator('input').focus()
  // fill would set a finished value. The protocol session can leave a composition open, as a
  // pinyin keyboard does while letters are typed.
  const phone = await page.context().newCDPSession(page)
  await phone.send('Input.imeSetComposition', { text: 'anping', selectionStart: 6, selectionEnd: 6 })
  await expect(row(page, '姓名').locator('input')).toHaveValue('anping')
  // count reads at once and does not wait, so the check of the value before it has to prove that
  // the composition has arrived.
  expect(await toast(page).count()).toBe(0)
  await phone.send('Input.insertText', { text: '安平和安心们' })
  await expect(toast(page)).toHaveText('姓名不能超过六位数')
})

test("only a manager is offered his team's referrers", async ({ page, signIn }) => {
  // A locator is looked up again at each use, so this one also serves after the second sign-in.
  const titleSwitch = top(page).locator('.page-head [aria-expanded]')
  await signIn(partTimer, list)
  await expect(referrers(page)).toHaveCount(4)
  await expect(titleSwitch).toHaveCount(0)
  await expect(top(page).locator('.page-foot')).toHaveText('推荐官')

  await signIn(leader, list)
  await expect(referrers(page)).toHaveCount(3)
  await titleSwitch.tap()
  await button(page, '团队推荐官').tap()
  await expect(referrers(page).filter({ hasText: '毕胜' })).toBeVisible()
})

test("a referrer's leads come page by page, and a late reply stays in its own tab", async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, owner)
  const post = <T>(path: string, body: object) => call<T>(server.url, `/manage/clue/${path}`, token, body)
  const { id } = await post<{ id: number }>('referrer/addOrUpdate', { name: '热心人', phone: '1390000' })
  // The number n makes name and phone unique: 3 gives 邻居3 and 13711100003.
  const addLead = (n: number) =>
    post<{ id: number }>('index/addOrUpdate', {
      name: `邻居${n}`,
      phone: `${13711100000 + n}`,
      source_id: 34,
      source_rel_id: id,
    })
  for (let n = 1; n < 12; n++) await addLead(n)
  // The twelfth lead gets another status, and later it is the one card behind the tab 关联客户(1).
  await post('index/updateStatus', { id: (await addLead(12)).id, status_type: 2 })

  await signIn(owner, `${pages}/my-recommend?id=${id}&name=热心人`)
  // Twelve leads and pages of ten: ten cards at first, the other two after scrolling to the end.
  await expect(cards(page)).toHaveCount(10)
  await scrollToEnd(page)
  await expect(cards(page)).toHaveCount(12)

  const asked = queriesTo(page, '/mall/getList')
  const wonTab = tab(page, '成交客户')
  // Holds the request of 关联客户 until 成交客户 has been tapped. Its reply thus comes when the other tab
  // is open, and must not fill that one. It catches one request only, so the later visit to 关联客户
  // is not disturbed.
  await page.route('**/mall/getList*is_deal=2*', route => wonTab.tap().then(() => route.continue()), {
    times: 1,
  })
  await tab(page, '关联客户').tap()
  await expect(top(page)).toContainText('暂无成交客户')
  expect(asked.at(-1)).toMatchObject({ is_deal: '1', source_type_id: '2', source_id: `${id}` })

  await tab(page, '关联客户(1)').tap()
  await cards(page).getByRole('button', { name: '更多' }).tap()
  await button(page, '置顶').tap()
  await expect(cards(page).locator('.pinned')).toBeVisible()
})

test('a type shows its referrers, and is deleted only after a question', async ({ page, server, signIn }) => {
  const { token } = await signedIn(server.url, owner)
  const addType = (name: string) => call(server.url, '/manage/clue/referrer/addOrUpdateTag', token, { name })
  // However many there are, the next one is listed too.
  for (const place of '一二三四五六七八九十') await addType(`第${place}组`)
  await signIn(owner, `${pages}/referrer-config`)
  const saved = postsTo(page, '/referrer/addOrUpdateTag')
  await swipeRow(page, '安装师傅').tap()
  await expect(referrers(page).first()).toContainText('关联线索：')
  await button(page, '返回').tap()
  await isAt(page, `${pages}/referrer-config`)

  await swipeAndTap(swipeRow(page, '安装师傅'), '编辑')
  await button(page, '取消').tap()
  await button(page, '新建标签组').tap()
  await saveType(page, '保安')
  await swipeAndTap(swipeRow(page, '保安'), '删除')
  // The cancelled edit has sent nothing. The one post is that of the new type, whose id is empty.
  expect(saved).toEqual([{ id: '', name: '保安' }])
  const question = page.getByRole('dialog').filter({ hasText: '未设置标签的推荐官' })
  await question.getByRole('button', { name: '确定' }).tap()
  await expect(swipeRow(page, '保安')).toHaveCount(0)
  await expect(swipeRow(page, '安装师傅')).toBeVisible()
})

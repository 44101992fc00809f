/*
 * Tests what a user meets around the home page: his messages, the entries of the me tab, and the
 * functions he has arranged for himself. Messages and rights are prepared directly in the server's
 * database, mostly before signing in, and the pages are then used like a phone. Several checks
 * reload the page or ask the server, to tell what was stored from what is merely on the screen.
 * The gesture helper near the end supplies the presses and drags for arranging tiles.
 */
import type { Page } from '@playwright/test'
import { notify } from '../server/model/messages'
import { memberOf, roles } from '../server/model/organisation'
import { permissionIds } from '../server/model/permissions'
import { call, expect, isAt, owner, partTimer, salesman, signedIn, storeOwner, test, top } from './app'
import { finger } from './touch'

/**
 * Database ids, needed by the server functions, while signing in takes a mobile number. The ids
 * and the imported accounts must stay in step, or messages would go to somebody else.
 */
const brand = 12
const ownerId = 7
/** Sees no contracts. */
const partTimerId = 15

const messagesOf = (type: number) => `/sub-packages/news/pages/news-list/news-list?type=${type}`

// ------------------------------------------------------------------------------------------------- messages

test('a message is marked read and leads to its page, if the app has it', async ({
  page,
  server,
  signIn,
}) => {
  const tell = (title: string, to: string) =>
    notify(server.db, server.clock.now(), {
      company_id: brand,
      user_id: ownerId,
      type: 4,
      title,
      content: '',
      page: to,
    })
  tell('去看看提醒', '/pages/remind/remind')
  // Ends in the same path as the page above but on another host, so a check of the path alone
  // would wrongly open the reminder page.
  tell('去别的地方', 'https://example.com/pages/remind/remind')
  await signIn(owner, messagesOf(4))

  await top(page).getByText('去别的地方').click()
  await expect(page.getByText('该功能暂未开放')).toBeVisible()
  await top(page).getByText('去看看提醒').click()
  await isAt(page, '/pages/remind/remind')
  await page.goBack()
  // Going back shows the list again, where the opened message now has to carry the read mark.
  await expect(top(page).locator('.read', { hasText: '去看看提醒' })).toBeVisible()
})

test('a message that is tapped twice is marked once', async ({ page, server, signIn }) => {
  notify(server.db, server.clock.now(), {
    company_id: brand,
    user_id: ownerId,
    type: 4,
    title: '点两次',
    content: '',
    page: '/nowhere',
  })
  let marks = 0
  // Listens from before the sign-in, so no request is missed; the counter rises only for addresses
  // that contain updateStatus.
  page.on('request', request => request.url().includes('updateStatus') && marks++)
  await signIn(owner, messagesOf(4))
  const unknown = page.getByText('该功能暂未开放')
  for (let taps = 0; taps < 2; taps++) {
    // The notice of the first tap must be gone before the second, or it would pass for the answer
    // to the second tap.
    await expect(unknown).toBeHidden()
    await top(page).getByText('点两次').click()
    await expect(unknown).toBeVisible()
  }
  expect(marks).toBe(1)
})

test('without the right the message stays closed and unread', async ({ page, server, signIn }) => {
  // The target is a page the app does have, so the refusal further down comes from the missing
  // right to contracts and not from an unknown address.
  notify(server.db, server.clock.now(), {
    company_id: brand,
    user_id: partTimerId,
    type: 6,
    scene_id: 453,
    title: '合同等您审批',
    content: '请处理',
    page: '/pages/remind/remind',
  })
  await signIn(partTimer, messagesOf(6))
  await top(page).getByText('合同等您审批').click()
  await expect(page.getByText('很遗憾，您当前没有访问合同的权限,请联系管理员')).toBeVisible()
  // Without the reload, a read mark stored on the server but not yet displayed would go unnoticed.
  await page.reload()
  await expect(top(page).locator('.news-card:not(.read)', { hasText: '合同等您审批' })).toBeVisible()
})

test('a page of messages that did not come is not skipped', async ({ page, signIn }) => {
  const secondPage = /push\/index\/getList.*page=2/
  await page.route(secondPage, route => route.abort())
  await signIn(owner, messagesOf(3))
  const cards = top(page).locator('.news-card')
  // A page holds 25 messages; the request for the second is cut off, so the list stops here until
  // the retry.
  await expect(cards).toHaveCount(25)
  await cards.last().scrollIntoViewIfNeeded()
  const again = top(page).getByText('没有加载出来，点击重试')
  await expect(again).toBeVisible()
  await page.unroute(secondPage)
  await again.click()
  await expect(cards).toHaveCount(50)
})

test('a first page of messages that is too short to scroll brings the second', async ({ page, signIn }) => {
  // So high that 25 cards do not fill it. No scrolling can then ask for the second page, and the
  // list has to fetch it unprompted.
  await page.setViewportSize({ width: 390, height: 6000 })
  await signIn(owner, messagesOf(3))
  await expect(top(page).locator('.news-card').nth(25)).toBeAttached()
  // Confirms the premise: the 25th card starts above 5500 of the 6000 pixels, so the first page
  // really was too short.
  const firstPageEnd = await top(page).locator('.news-card').nth(24).boundingBox()
  expect(firstPageEnd!.y).toBeLessThan(5500)
})

test('all messages are marked read at once', async ({ page, server, signIn }) => {
  await signIn(salesman, '/pages/index/news')
  const badge = top(page).getByRole('button', { name: '消息' }).locator('i')
  // A number must be there first, or its absence after clearing would prove nothing.
  await expect(badge).toHaveText(/^\d+$/)
  await top(page).getByText('消除未读').click()
  await expect(page.getByText('清除成功')).toBeVisible()
  await expect(badge).toHaveCount(0)
  await expect(top(page).getByText('消除未读')).toHaveCount(0)
  // Asks the server as well, since the badge could have been removed on the page alone.
  const { token } = await signedIn(server.url, salesman)
  expect(await call(server.url, '/framework/push/index/getUnreadNum', token)).toEqual({ num: 0 })
})

// ------------------------------------------------------------------------------------------------------- me

for (const [who, mobile, entries] of [
  ['the owner of a brand', owner, ['企业管理', '通讯录', '角色管理', '设置']],
  ['the owner of a store', storeOwner, ['企业管理', '通讯录', '设置']],
  ['a salesman', salesman, ['通讯录', '设置']],
] as const)
  test(`the me tab of ${who}`, async ({ page, signIn }) => {
    await signIn(mobile, '/pages/index/my')
    await expect(top(page).getByText(`(${mobile})`)).toBeVisible()
    // Compares the whole menu in order, so a surplus entry fails too. The spread turns the
    // readonly list into the mutable array that is expected.
    await expect(top(page).locator('.c-menu-row')).toHaveText([...entries])
  })

// ------------------------------------------------------------------------------------------- all functions

/** Touches the screen as a finger does: down, over some points, up. */
async function tileGestures(page: Page) {
  const touch = await finger(page)
  const middle = async (name: string) => {
    const tile = top(page).locator('.function-tile', { hasText: name }).first()
    // The box is measured relative to the visible area, so the tile must be scrolled into view
    // before its middle is taken.
    await tile.scrollIntoViewIfNeeded()
    const { x, y, width, height } = (await tile.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  return {
    async hold(name: string, ms: number) {
      await touch('touchStart', await middle(name))
      await page.waitForTimeout(ms)
      await touch('touchEnd')
    },
    async drag(name: string, over: string) {
      const [from, to] = [await middle(name), await middle(over)]
      await touch('touchStart', from)
      await page.waitForTimeout(200)
      // Moves in eight equal steps, since a finger passes over the points between. A distance of
      // 80 pixels gives moves at 10, 20 and so on up to 80.
      for (let step = 1; step <= 8; step++)
        await touch('touchMove', {
          x: from.x + ((to.x - from.x) * step) / 8,
          y: from.y + ((to.y - from.y) * step) / 8,
        })
      await touch('touchEnd')
    },
  }
}

test('the common functions are arranged, and kept for their user', async ({ page, signIn }) => {
  await signIn(owner)
  const common = top(page).locator('.feature-grid', { hasText: '常用功能' }).first().getByRole('listitem')
  await expect(common).toHaveText(['线索', '客户', '合同', '回款', '审批', '目标管理', '考勤', '全部'])
  await common.last().click()

  const { hold, drag } = await tileGestures(page)
  const cells = top(page).locator('.m-drag-sorts .cell')
  // A press of 600 ms starts the arranging; the presses of 50 and 200 ms below count as taps and
  // remove a tile.
  await hold('客户', 600)
  // The release of the press that began it has removed nothing.
  await expect(cells).toHaveCount(7)
  await hold('审批', 50)
  await hold('回款', 200)
  // Seven tiles less 审批 and 回款 leave five, while 客户, where the long press ended, is still there.
  await expect(cells).toHaveText(['线索', '客户', '合同', '目标管理', '考勤'])
  await top(page).getByRole('button', { name: '任务积分' }).click()
  await drag('合同', '线索')
  await top(page).getByText('完成').click()
  await page.reload()
  await isAt(page, '/sub-packages/workbench/pages/workbench/workbench-all')
  await page.goBack()

  // 合同 was dragged to the front and 任务积分 was added at the end. 全部 is not among the tiles being
  // arranged but still closes the list.
  const arranged = ['合同', '线索', '客户', '目标管理', '考勤', '任务积分', '全部']
  await expect(common).toHaveText(arranged)
  await page.reload()
  await expect(common).toHaveText(arranged)
  // Another user on the same browser must see his own order and not the one just stored.
  await signIn(salesman)
  await expect(common.first()).toHaveText('线索')
})

test('who has arranged his functions gets new rights at the next start, and loses those taken away', async ({
  page,
  server,
  signIn,
}) => {
  const everything = '/sub-packages/workbench/pages/workbench/workbench-all'
  const common = top(page).locator('.feature-grid', { hasText: '常用功能' }).first().getByRole('listitem')
  await signIn(partTimer)
  await expect(common).toHaveText(['线索', '客户', '审批', '目标管理', '考勤', '扫楼', '推荐官', '全部'])
  await common.last().click()
  await isAt(page, everything)
  await page.goBack()
  await expect(common.first()).toBeVisible()

  const { role_ids } = memberOf(server.db, brand, partTimerId)!
  // Takes away customers and others, and grants contracts, which this user did not have before.
  const permission_ids = permissionIds({ use: ['clue', 'contract', 'workon'] })
  roles(server.db).update(role_ids[0]!, { permission_ids })
  await page.reload()
  // Of the earlier functions, the two still permitted stay in their old order. The new right to
  // contracts does not push itself in among them, but has to be offered on the page of all
  // functions.
  await expect(common).toHaveText(['线索', '考勤', '全部'])
  await common.last().click()
  await isAt(page, everything)
  await expect(top(page).getByRole('button', { name: '合同' })).toBeVisible()
})

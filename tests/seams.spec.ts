/*
 * Checks pages that are opened over others: by a message, by a second copy of the same page, or by
 * a change of company. New pages are opened through the address while the app keeps running, so
 * the ones below stay and can be returned to. Most checks compare what a lower page shows before
 * and after, since pickers and forms must not mix up their state. The test of messages also reads
 * the server's database to learn which links to expect.
 */
import type { Page } from '@playwright/test'
import { messages, MessageType } from '../server/model/messages'
import { button, expect, inDialog, isAt, owner, postsTo, row, salesman, storeOwner, test, top } from './app'

// Where areas meet: a message opens its page over whatever the user was doing.

const brand = 12
const grouping = '/sub-packages/get-task/pages/add-drouping'
const taskPicker = '/sub-packages/get-task/pages/select-tasks'
const staffPicker = '/sub-packages/my/pages/select-department-contacts'

/** Opens a page over the present one, as a push message does. */
async function openOver(page: Page, address: string): Promise<void> {
  // Changing the hash adds an entry to the history without loading the document anew, which would
  // lose the state of the pages below.
  await page.evaluate(address => (location.hash = address), address)
  await isAt(page, address.split('?')[0]!)
}

async function backTo(page: Page, path: string): Promise<void> {
  await button(page, '返回').tap()
  await isAt(page, path)
}

// The phone number signs in, and the id finds the same user's messages in the database.
for (const [mobile, user_id] of [
  [owner, 7],
  [salesman, 5],
] as const)
  test(`each kind of message of ${mobile} opens its page`, async ({ page, server, signIn }) => {
    // Triples the time limit, as one test goes through all the types in turn.
    test.slow()
    const list = '/sub-packages/news/pages/news-list/news-list'
    const refusals: string[] = []
    page.on('response', async response => {
      // Replies that are not JSON are passed over. A code other than 0 counts as a refusal, and
      // the test ends by expecting none.
      const reply = (await response.json().catch(() => undefined)) as { code?: number } | undefined
      if (reply?.code) refusals.push(response.url())
    })
    await signIn(mobile, '/pages/index/news')
    for (const type of Object.values(MessageType)) {
      const linked = messages(server.db).list({ company_id: brand, user_id, type }, told => !!told.page)
      // Without a linked message the list would have no link to tap.
      if (!linked.length) continue
      await openOver(page, `${list}?type=${type}`)
      await top(page)
        .getByText(/^前往(查看|处理)$/)
        .first()
        .tap()
      // Waits until the list has been left, since getAttribute in the next line reads the path
      // just once.
      await expect(top(page)).not.toHaveAttribute('data-path', list)
      // Which message the list shows first is left open, so the path of any linked one will do.
      expect(linked.map(told => told.page.split('?')[0])).toContain(await top(page).getAttribute('data-path'))
      await expect(top(page).locator('.van-skeleton')).toHaveCount(0)
      await page.goBack()
      await backTo(page, '/pages/index/news')
    }
    expect(refusals).toEqual([])
  })

test('a picker that is left without a choice changes nothing, whatever was picked above it', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${grouping}?id=101`)
  const tasks = row(page, '初始任务')
  await expect(tasks).toContainText(/已选\d+个任务/)
  const before = await tasks.textContent()
  await tasks.tap()
  await isAt(page, taskPicker)

  // Now four pages lie on one another: group 101, its picker, group -1 and, after the next tap, a
  // picker for that one.
  await openOver(page, `${grouping}?id=-1`)
  await tasks.tap()
  await isAt(page, taskPicker)
  // Nothing to remove here: the tasks picked for group 101 have not come along.
  await expect(button(page, /^移除/)).toHaveCount(0)
  await top(page).getByRole('checkbox', { name: '服务模块' }).tap()
  await button(page, /^确定/).tap()
  await expect(tasks).toContainText('已选3个任务')

  await backTo(page, taskPicker)
  await backTo(page, grouping)
  await expect(tasks).toHaveText(before!)
})

test('an order that is bought again keeps its goods under another one', async ({ page, signIn }) => {
  const buyAgain = '/sub-packages/purchase/pages/purchase-order-center/order-operation/buy-again-order'
  // Bound to the top page, so the same locator reads order 402 or 403, whichever is open.
  const counts = top(page).locator('.again-line').getByRole('spinbutton')
  await signIn(storeOwner, `${buyAgain}?id=402`)
  await counts.fill('8')
  await counts.blur()
  await openOver(page, `${buyAgain}?id=403`)
  await expect(counts).toHaveValue('500')
  await page.goBack()
  await expect(counts).toHaveValue('8')

  const orders = postsTo(page, '/index/addPayment')
  await button(page, '提交订单').tap()
  await inDialog(page, '确定').tap()
  // The match demands exactly one post with one item, and the count 8 must be that of order 402,
  // not the 500 of the order that lay over it.
  await expect.poll(() => orders).toMatchObject([{ goods_item: [{ goods_sku_id: 103, goods_count: 8 }] }])
})

test('a message of another company closes the pages and pickers of the former one', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${grouping}?id=101`)
  await row(page, '适应范围').tap()
  await isAt(page, staffPicker)
  await expect(button(page, /^移除/).first()).toBeVisible()

  await openOver(page, '/sub-packages/client/pages/client/client-detail?id=401&from=1&company_id=20')
  await expect(top(page)).toContainText('沈五')
  // Searches the whole document. A picker that was merely covered would escape a search in the top
  // page.
  await expect(page.locator(`[data-path="${staffPicker}"]`)).toHaveCount(0)
  await openOver(page, `${staffPicker}?type=checkbox`)
  // The picker opened anew starts at 0, though people had been picked in the one before.
  await expect(button(page, /^确定/)).toHaveText(/· 0$/)
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { NewsItem } from '../../src/store/records/home'
import { RunUpdate } from '../../src/utils/approval-codes'
import { AssignType } from '../../src/utils/clue-codes'
import { ContractStatus } from '../../src/utils/contract-codes'
import { OrderDecision } from '../../src/utils/purchase-codes'
import { routeTable } from '../../src/page-config'
import { openingType } from '../../src/sub-packages/news/utils/news-types'
import { signIn } from '../frame/sign-in'
import { awaitedIds } from '../model/approval-course'
import { runs } from '../model/approvals'
import { collections } from '../model/collections'
import { customers } from '../model/customers'
import { messages, MessageType, type Message } from '../model/messages'
import { holds, memberOf, menuFor, people } from '../model/organisation'
import { appointments, ReminderType } from '../model/reminders'
import { clueDesk, freshServers } from './clues/testing'

const { api, as } = freshServers()

const brand = 12
/**
 * User ids matched to names by position, so both lists must change together.
 */
const [wangYi, liEr, zhaoSan, qianSi, sunWu] = [7, 5, 15, 16, 30]
const run = '/manage/approve/run'

/** The call by which each page of a single record reads it. */
const recordCalls: Record<string, string> = {
  'clues-detail': '/manage/clue/index/detail',
  'client-detail': '/manage/customer/mall/detail',
  'contract-detail': '/manage/contract/mall/detail',
  'collection-detail': '/manage/receivables/mall/detail',
  'approve-contract': `${run}/detail`,
  'submit-contract': `${run}/detail`,
  'order-detail': '/manage/purchase/index/detail',
}
/**
 * Links to these pages must carry `from=1` and the company of the message. For other pages
 * `obstacle` does not check this.
 */
const pagesThatSwitch = ['clues', 'clues-detail', 'client-detail', 'contract-detail', 'order-detail']

/**
 * Messages and appointments both have these two fields, so `signedInTo` accepts either.
 */
type Whose = Pick<Message, 'company_id' | 'user_id'>

/** Not every reader has a password yet. */
function signedInTo({ company_id, user_id }: Whose) {
  // The token is made directly for the person and the message's own company, so later calls read
  // the records as a member of that company.
  const { db } = api().server
  const { token } = signIn(db, people(db).get(user_id)!, path => path, company_id)
  return clueDesk((path, body) => api().call(path, body, token))
}

/** What keeps the reader from the page of a message, as the app would meet it. */
async function obstacle(message: Message): Promise<string | undefined> {
  // The checks go from the cheapest to a real request: the right, the route, the company in the
  // link, then the record itself. The first failure is returned as text, and undefined means that
  // the message opens.
  const { db } = api().server
  const right = openingType(message)?.right
  // The right is looked up in the reader's menu for the message's company, as one person may have
  // different rights in another company.
  if (right && !holds(menuFor(db, memberOf(db, message.company_id, message.user_id)!), right))
    return `lacks ${right}`
  if (!message.page) return undefined
  // A page is stored without a host, and `URL` needs a base to parse it. The base has no influence
  // on the path or the parameters.
  const { pathname, searchParams } = new URL(message.page, 'app:/')
  if (!routeTable.has(pathname)) return 'no such page'
  const name = pathname.split('/').at(-1)!
  // For company 12 the joined text must be `1,12`. A missing parameter is null, which `join` turns
  // into an empty text, so an incomplete link never matches.
  const linked = [searchParams.get('from'), searchParams.get('company_id')].join()
  if (pagesThatSwitch.includes(name) && linked !== `1,${message.company_id}`) return 'names no company'
  if (!searchParams.has('id')) return undefined
  // The page name selects the call, so a new page that is linked with an id needs its entry in
  // `recordCalls`. A code other than 0 means the server refused, and its message becomes the
  // fault.
  const { code, msg } = await signedInTo(message).call(`${recordCalls[name]}?id=${searchParams.get('id')}`)
  return code ? msg : undefined
}

test('the demonstration has messages of every type, and each opens for its reader', async () => {
  const { db, clock } = api().server
  const seeded = messages(db).list()
  // Comparing sets checks both directions: a type without a seeded message fails, and so does a
  // message with a type not listed in `MessageType`.
  expect(new Set(seeded.map(({ type }) => type))).toEqual(new Set(Object.values(MessageType)))
  expect(seeded.filter(({ created_at }) => new Date(created_at) > clock.now())).toEqual([])

  // The reminders that are still to come send theirs too.
  clock.set('2026-05-08T10:00')
  // Reading is what sends them, because the message routes send whatever is due before they
  // answer. Each owner must therefore read once before the check that none is left untold.
  for (const due of appointments(db).list({ told: false }))
    await signedInTo(due).messages(MessageType.reminder)
  expect(appointments(db).list({ told: false })).toEqual([])

  // Faults are collected instead of failing at the first one, so a single run names every message
  // that does not open. Each message may cost a sign-in and a request, hence the long time limit
  // of this test.
  const faults: string[] = []
  for (const message of messages(db).list()) {
    const fault = await obstacle(message)
    if (fault) faults.push(`${message.user_id}, ${message.title}, ${message.page}: ${fault}`)
  }
  expect(faults).toEqual([])
}, 180_000)

const post = async (user_id: number, path: string, body: object) => (await as(user_id)).data(path, body)

async function passRun(id: number): Promise<void> {
  // The run is read again before each step, since every pass changes who is awaited. The loop ends
  // when nobody is left and the first entry is undefined.
  const nextSigner = () => awaitedIds(runs(api().server.db).get(id)!)[0]
  for (let signer = nextSigner(); signer; signer = nextSigner())
    await post(signer, `${run}/updateStatus`, { id, update_status: RunUpdate.pass })
}

async function remindOf(type: number, obj_id: number): Promise<void> {
  // Due at 10:01, with the clock then moved to 10:02, so the next read of the messages finds it
  // overdue and sends it.
  const reminder = { type, obj_id, title: '回访', remind_at: '2026-05-06 10:01' }
  await post(liEr, '/manage/basic/aptRemind/addOrUpdate', reminder)
  api().server.clock.set('2026-05-06T10:02')
}

/**
 * One row of the table below. `happen` acts as whoever causes the message, `to` is the user who
 * must receive it, and `opens` is only a part of the expected page, so the path before it and
 * further parameters stay free.
 */
interface Happening {
  when: string
  happen: () => Promise<unknown>
  to: number
  told: Pick<NewsItem, 'type' | 'title'>
  opens: string
}

const { reminder, clue, approval, customer, contract, collection, order } = MessageType

// Several rows act on the same records, such as run 402 or contract 206, so each needs a server
// that the others have not changed. The approval rows differ in their page: a signer gets
// `type=1`, someone mentioned gets `type=2`, and the submitter is led to `submit-contract`.
test.each<Happening>([
  {
    when: 'a lead is assigned',
    happen: () =>
      post(zhaoSan, 'index/assign', { id: 104, assign_type: AssignType.addressBook, obj_id: liEr }),
    to: liEr,
    told: { type: clue, title: '您有一条新线索' },
    opens: 'clues-detail?id=104',
  },
  {
    when: 'the reminder of a customer is due',
    happen: () => remindOf(ReminderType.customer, 301),
    to: liEr,
    told: { type: reminder, title: '预约提醒' },
    opens: 'client-detail?id=301',
  },
  {
    when: 'the reminder of a contract is due',
    happen: () => remindOf(ReminderType.contract, 206),
    to: liEr,
    told: { type: reminder, title: '预约提醒' },
    opens: 'contract-detail?id=206',
  },
  {
    when: 'a run is urged',
    happen: () => post(liEr, `${run}/updateReminder`, { id: 402 }),
    to: wangYi,
    told: { type: approval, title: '李二催您审批' },
    opens: 'approve-contract?id=402&type=1',
  },
  {
    when: 'an outsider is mentioned',
    happen: () =>
      post(liEr, `${run}/addRemark`, { id: 402, msg: '请看', to_user_data: [{ to_user_id: qianSi }] }),
    to: qianSi,
    told: { type: approval, title: '李二在审批中提到了您' },
    opens: 'approve-contract?id=402&type=2',
  },
  {
    when: 'a run has passed',
    happen: () => passRun(402),
    to: liEr,
    told: { type: approval, title: '合同审批已通过' },
    opens: 'submit-contract?id=402',
  },
  {
    when: 'a collaborator is added',
    happen: () => post(liEr, '/manage/customer/cooperation/add', { customer_id: 301, user_ids: [qianSi] }),
    to: qianSi,
    told: { type: customer, title: '您成为客户的协作人' },
    opens: 'client-detail?id=301',
  },
  {
    when: 'his leader ends a contract',
    happen: () =>
      post(wangYi, '/manage/contract/mall/updateStatus', { id: 206, status: ContractStatus.terminated }),
    to: liEr,
    told: { type: contract, title: '合同意外终止' },
    opens: 'contract-detail?id=206',
  },
  {
    when: 'a collection that a colleague recorded is booked',
    happen() {
      const { db } = api().server
      // The collection leads to its customer and to its approval run. The customer is given user
      // 110 as collaborator before the run passes, because this user must both receive the message
      // and be able to open the record.
      const { customer_id, approve_id } = collections(db).get(301)!
      customers(db).update(customer_id, { cooperation_user_ids: [110] })
      return passRun(approve_id)
    },
    to: 110,
    told: { type: collection, title: '回款已确认' },
    opens: 'collection-detail?id=301',
  },
  {
    when: 'a store submits an order',
    happen: () => post(sunWu, '/manage/purchase/index/addConfirm', { id: 402, status: OrderDecision.pass }),
    to: wangYi,
    told: { type: order, title: '订单待商务审核' },
    opens: 'order-detail?id=402',
  },
])('when $when, a message comes that opens its record', async ({ happen, to, told, opens }) => {
  const { db } = api().server
  // The demonstration data already holds messages, so the ids known beforehand are set aside and
  // only what `happen` caused is judged.
  const earlier = new Set(
    messages(db)
      .list()
      .map(({ id }) => id),
  )
  await happen()
  const reader = signedInTo({ company_id: brand, user_id: to })
  const news = (await reader.messages(told.type)).filter(({ id }) => !earlier.has(id))
  // An array must also match in length here, so a second new message of this type fails the test
  // just as a missing one does.
  expect(news).toMatchObject([{ ...told, status: 2, page: expect.stringContaining(opens) }])
  expect(await obstacle(messages(db).get(news[0]!.id)!)).toBeUndefined()
})

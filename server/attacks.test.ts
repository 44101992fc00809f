// @vitest-environment node
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import type { ApprovalRunDetail } from '../src/store/records/approvals'
import type { CustomerDetail } from '../src/store/records/customers'
import { Database } from './frame/database'
import { templates } from './model/approvals'
import { collections } from './model/collections'
import { customerEvents, type TimelineEntry } from './model/customer-events'
import { followTags, startCustomerSettings } from './model/customer-settings'
import { customers } from './model/customers'
import { accepted, leader, owner, partTimer, salesman, testServer, type TestServer } from './testing'

let api: TestServer
// These tests dismiss people, disable templates and move customers, so each one gets a server of
// its own.
beforeEach(async () => void (api = await testServer()))
afterEach(() => api.server.close())

const run = '/manage/approve/run'
const contract = '/manage/contract/mall'
const customer = '/manage/customer'
const collect = '/manage/receivables/mall/addOrUpdate'
/**
 * A valid collection that tests vary by spreading: another `contract_id` moves it to another
 * contract, an added `id` addresses one that exists already.
 */
const payment = { contract_id: 206, money: 100, type: 2, return_time: '2024-03-05' }

/**
 * The owner makes this call whoever resigns. It must be awaited, since what follows depends on the
 * resignation having taken effect.
 */
const resign = async (id: number) =>
  accepted((await api.as(owner))('/account/user/index/updateStatus', { id }))

test('who sees all data changes only what he or his team works on', async () => {
  const viewer = await api.as(salesman)
  const colleague = await api.as('13800000016')
  // A colleague enters the collection, so the viewer has no part in it when he later tries to
  // change it.
  const { id } = await accepted(colleague<{ id: number }>(collect, { ...payment, contract_id: 209 }))
  // Reading the contract and the customer has to succeed first. That shows the refusals below
  // concern changing them, not seeing them.
  await accepted(viewer(`${contract}/detail?id=209`))
  await accepted(viewer(`${customer}/mall/detail?id=102`))
  for (const [path, body] of [
    [
      `${contract}/addOrUpdate`,
      { id: 209, customer_id: 102, type: 4, sign_id: 16, sign_at: '2024-03-05', money: 1 },
    ],
    [`${contract}/updateStatus`, { id: 209, status: 8 }],
    [`${contract}/updateMoney`, { id: 209, reduction_money: 1 }],
    [collect, { ...payment, id }],
    [`${run}/add`, { flow_id: 4, approve_id: id }],
    [`${customer}/mall/addOrUpdate`, { id: 102, name: '周甲', mobile: '13700009999' }],
    [`${customer}/mall/addTag`, { customer_id: 102, add_tag_ids: [] }],
    [`${customer}/cooperation/add`, { customer_id: 102, user_ids: [5] }],
  ] as const)
    expect((await viewer(path, body)).msg, path).toContain('及其上级')
})

test('approvals are no way to contracts and collections for a collaborator without their rights', async () => {
  // The salesman enters a real collection, so that the helper's refusal for this id cannot come
  // from a missing row.
  const { id } = await accepted((await api.as(salesman))<{ id: number }>(collect, payment))
  const helper = await api.as(partTimer)
  for (const [path, body] of [
    [`${run}/add`, { flow_id: 3, approve_id: 201 }],
    [`${run}/add`, { flow_id: 4, approve_id: id }],
    [`${run}/getLogList?type=1&approve_id=202`],
    [`${run}/detail?id=402`],
    [`${run}/detail?id=406`],
  ] as [string, object?][])
    expect((await helper(path, body)).msg, path).toContain('没有权限')
})

test('no collection is left waiting for a template that is disabled', async () => {
  await accepted((await api.as(owner))('/manage/approve/template/updateStatus', { id: 4, status: 2 }))
  // Taken after the template is disabled and just before the refused call, so the comparison below
  // fails if that call leaves a row behind or alters one.
  const before = collections(api.server.db).list()
  expect((await (await api.as(salesman))(collect, payment)).msg).toContain('已停用')
  expect(collections(api.server.db).list()).toEqual(before)
})

describe('a signer who resigns in his turn', () => {
  test.each([
    ['leaves it to the stand-in', 16, '钱四'],
    ['and was the stand-in leaves it to the owner', 18, '王一'],
  ])('%s', async (_, stand_in_id, heir) => {
    const { db } = api.server
    templates(db).update(4, { stand_in_id })
    const seller = await api.as(salesman)
    const { id } = await accepted(seller<{ id: number }>(collect, payment))
    await accepted(seller(`${run}/add`, { flow_id: 4, approve_id: id }))
    await resign((await api.as(leader)).record.id)

    // Read only now, because the collection is linked to its run by the `add` call above.
    const run_id = collections(db).get(id)!.approve_id
    const { info, levelList } = await accepted(seller<ApprovalRunDetail>(`${run}/detail?id=${run_id}`))
    expect(info.status).toBe(1)
    // Index 1 is the second level. Comparing the whole list of names demands exactly one signer,
    // so the heir must replace the leader and not merely join him.
    expect(levelList![1]!.sign_list!.map(({ user_name }) => user_name)).toEqual([heir])
  })
})

test('an heir who collaborated on a customer only follows him', async () => {
  await resign(16)
  const boss = await api.as(owner)
  // User 5 collaborated on customer 101 before. `toMatchObject` compares arrays by length too, so
  // the check below fails if he stays among the collaborators after becoming the follower.
  await accepted(boss(`${customer}/mall/resignInherit`, { resign_uid: 16, inherit_uid: 5, ids: [101] }))
  expect(await accepted(boss<CustomerDetail>(`${customer}/mall/detail?id=101`))).toMatchObject({
    follow_name: '李二',
    cooperation_list: [{ user_name: '赵三' }],
  })
})

test('no demonstration customer was updated before his latest news', () => {
  const { db } = api.server
  const isLater = ({ customer_id, created_at }: TimelineEntry) =>
    created_at > customers(db).get(customer_id)!.updated_at
  // Comparing with an empty list, not a count, makes a failure print the offending entries. Equal
  // times pass, since `isLater` is strict.
  expect(customerEvents(db).list({}, isLater)).toEqual([])
})

test('without any seed no follow-up tag gets the id of a call', () => {
  // A bare database in memory, apart from the test server, shows which ids the tags get when no
  // demonstration rows came before them.
  const db = new Database(':memory:')
  for (const company_id of [1, 2, 3]) startCustomerSettings(db, company_id)
  expect(
    followTags(db)
      .list()
      .map(({ id }) => id),
  ).not.toContain(7)
  db.close()
})

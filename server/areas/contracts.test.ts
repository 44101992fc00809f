// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type { DayCount, Named, PageData } from '../../src/store/records/common'
import type { CollectionRecord, ContractDetail, ContractRecord } from '../../src/store/records/contracts'
import type { CustomerDetail, CustomerReceivables, CustomerRecord } from '../../src/store/records/customers'
import { toCents } from '../../src/utils/money'
import {
  accepted,
  leader,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type Caller,
  type TestServer,
} from '../testing'

/**
 * Saving a contract and saving a collection answer alike. Some calls below borrow the type
 * although they use only its `id` or `flow_id`.
 */
type Saved = { id: number; number: string; flow_id: number }

/**
 * One server serves all the tests, so what one of them saves is there for the next. Tests that
 * write make their own customer, and those on customer 101 expect its contracts to be untouched.
 */
let running: TestServer
let boss: Caller, director: Caller, seller: Caller, shop: Caller
beforeAll(async () => {
  running = await testServer()
  ;[boss, director, seller, shop] = [
    await running.as(owner),
    await running.as(leader),
    await running.as(salesman),
    await running.as(storeOwner),
  ]
})
afterAll(() => running.server.close())

const contracts = '/manage/contract/mall'
const collections = '/manage/receivables/mall'

/**
 * Gives each new customer a different wechat: lin1, lin2 and so on.
 */
let visitors = 0
async function newCustomer(user: Caller): Promise<number> {
  const [source] = await accepted(user<Named[]>('/manage/clue/systemTag/getList?type=1'))
  const customer = {
    name: '林先生',
    wechat: `lin${++visitors}`,
    source_type_id: source!.id,
    source_id: '',
    tag: [],
  }
  return (await accepted(user<Saved>('/manage/customer/mall/addOrUpdate', customer))).id
}

/** What the form sends for a contract of 1,000.10. */
const form = (user: Caller, customer_id: number, more = {}) => ({
  id: '',
  title: '',
  type: 4,
  sign_id: user.record.user.id,
  sign_at: '2024-03-05',
  money: '1000.10',
  basics_file_path: [],
  is_first: 1,
  customer_id,
  first_price: '',
  pay_file_path: [],
  pay_type: 0,
  data: [],
  remark: '',
  service_money: '',
  ensure_money: '',
  no_approve: 1,
  ...more,
})

/**
 * Saves a contract for a fresh customer and returns calls bound to that contract and user. With
 * `no_approve` 1 it comes into force at once where approval is off, and stays a draft where it is
 * on.
 */
async function newContract(user: Caller, more = {}) {
  const customer_id = await newCustomer(user)
  const saved = await accepted(user<Saved>(`${contracts}/addOrUpdate`, form(user, customer_id, more)))
  const detail = () => accepted(user<ContractDetail>(`${contracts}/detail?id=${saved.id}`))
  return {
    ...saved,
    customer_id,
    detail,
    // Sends the whole form again, not just the changes, with the fields the contract was made
    // with. `no_approve` goes back to 0 unless a test sets it.
    edit: (changes = {}) =>
      user(
        `${contracts}/addOrUpdate`,
        form(user, customer_id, { ...more, id: saved.id, no_approve: 0, ...changes }),
      ),
    // The refund matters only for stage 8, the termination; other stages send it blank.
    stage: (status: number, refund_money = '') =>
      user(`${contracts}/updateStatus`, { id: saved.id, status, refund_money }),
    waive: (reduction_money: string) => user(`${contracts}/updateMoney`, { id: saved.id, reduction_money }),
    // A blank id records a new collection, and the id of an earlier one corrects it.
    collect: (money: string, id: number | '' = '', return_time = '2024-03-06 10:30') =>
      user<Saved>(`${collections}/addOrUpdate`, {
        id,
        type: 5,
        money,
        return_time,
        contract_id: saved.id,
        file_path: [],
        remark: '',
      }),
  }
}

/**
 * Sent by the salesman whoever made the record. Flow 3 is for contracts and flow 4 for
 * collections.
 */
const submit = (flow_id: number, { id, number }: Saved) =>
  seller('/manage/approve/run/add', { flow_id, approve_id: id, number, to_user_data: [] })
const collection = (id: number) => accepted(seller<CollectionRecord>(`${collections}/detail?id=${id}`))
const [pass, turnDown, revoke] = [1, 2, 4]
const decide = (user: Caller, id: number, update_status: number) =>
  accepted(user('/manage/approve/run/updateStatus', { id, update_status, content: '请核对' }))

/**
 * The run is looked up by its contract, where type 1 stands for contracts and 2 for collections.
 * The first entry is the latest run. The salesman who submitted it revokes it himself; passing and
 * turning down are up to the owner.
 */
async function decideContract(id: number, decision: number) {
  const [run] = await accepted(seller<Saved[]>(`/manage/approve/run/getLogList?type=1&approve_id=${id}`))
  await decide(decision === revoke ? seller : boss, run!.id, decision)
}

/**
 * Takes a contract the whole way into force: saved as a draft, submitted, then passed. The steps
 * can't change places, as each needs the result of the one before.
 */
async function approvedContract(more = {}) {
  const contract = await newContract(seller, more)
  await accepted(submit(3, contract))
  await decideContract(contract.id, pass)
  return contract
}

describe('with approval', () => {
  test('what is owed is the same on the customer, the contract and the lists, to the cent', async () => {
    const contract = await approvedContract({ is_first: 2, first_price: '0.10', pay_type: 2 })
    const saved = await accepted(contract.collect('300.20'))
    // The 300.20 is still waiting and does not count yet: 1000.10 less the first payment of 0.10
    // leaves 1000.00.
    expect((await contract.detail()).unreceivables).toBe('1000.00')
    await accepted(submit(saved.flow_id, saved))
    await decide(director, (await collection(saved.id)).approve_id!, pass)
    await accepted(contract.waive('0.07'))

    const whose = `customer_id=${contract.customer_id}`
    // Collected are 0.10 and 300.20, together 300.30. With 0.07 waived, 1000.10 - 300.30 - 0.07
    // leaves 699.73. The odd cents would show up any rounding between the replies.
    const figures = { receivables: '300.30', unreceivables: '699.73' }
    expect(await contract.detail()).toMatchObject({
      ...figures,
      status: 5,
      returned_money_count: 2,
      approve_count: 1,
    })
    // `money` stays at what was signed; the waiver lowers only what is owed.
    expect(await accepted(seller(`${contracts}/getList?${whose}&data_type=1`))).toMatchObject({
      list: [figures],
      money: '1000.10',
      receivables: '300.30',
    })
    expect(await accepted(seller(`/manage/customer/mall/getContractReceivablesList?${whose}`))).toMatchObject(
      {
        list: { list: [figures] },
        customer_info: { receivables: '300.30', un_receivables: '699.73' },
      },
    )
    const customer = await accepted(
      seller<CustomerDetail>(`/manage/customer/mall/detail?id=${contract.customer_id}`),
    )
    expect(customer.receivables).toBe('300.30')
    expect((await collection(saved.id)).contract.unreceivables).toBe('699.73')
  })

  test('nothing slips past the approval', async () => {
    const contract = await newContract(seller)
    expect((await seller(`${contracts}/addEffect`, { id: contract.id })).msg).toContain('审批')
    // Building the array sends all three requests at once; the loop only waits for their replies.
    for (const attempt of [contract.stage(5), contract.collect('1'), contract.waive('1')])
      expect((await attempt).code).not.toBe(0)
    // The refused attempts must have left no trace, so the contract is still a draft.
    expect((await contract.detail()).status).toBe(1)

    await accepted(submit(3, contract))
    // A second run can't be opened while the first one waits.
    expect((await submit(3, contract)).code).not.toBe(0)
    expect((await contract.edit({ money: '1' })).msg).toBe('审批中的合同不能修改')
  })

  // The first number is the decision sent, the second the status the contract ends in. They are
  // separate codes: turning down is 2 but leads to 3.
  test.each([
    [turnDown, 3],
    [revoke, 4],
  ])('decision %i leaves status %i, and an edit makes a draft of it', async (decision, status) => {
    const contract = await newContract(seller)
    await accepted(submit(3, contract))
    await decideContract(contract.id, decision)
    expect((await contract.detail()).status).toBe(status)
    await accepted(contract.edit())
    expect((await contract.detail()).status).toBe(1)
  })

  test('what waits in approval can be neither collected again nor waived', async () => {
    const contract = await approvedContract()
    // Of 1000.10 only 0.10 is left free while this waits, so the 0.11 tried next is one cent too
    // much, both to collect and to waive.
    const { id } = await accepted(contract.collect('1000'))
    expect((await contract.collect('0.11')).msg).toContain('审批中')
    expect((await contract.waive('0.11')).msg).toContain('审批中')
    // Accepted because a correction replaces its own 1000 and is not added to it.
    await accepted(contract.collect('1000.10', id))
  })

  test('a correction and a termination withdraw the open run', async () => {
    const contract = await approvedContract()
    const saved = await accepted(contract.collect('500'))
    // A function, so that the statuses are fetched anew each time it is called.
    const runs = async () =>
      (
        await accepted(
          seller<{ status: number }[]>(`/manage/approve/run/getLogList?type=2&approve_id=${saved.id}`),
        )
      ).map(({ status }) => status)
    await accepted(submit(4, saved))
    await accepted(contract.collect('400', saved.id))
    // The correction takes the collection out of its run: it is waiting again, and `approve_id` 0
    // says that no run belongs to it.
    expect(await collection(saved.id)).toMatchObject({ status: 1, approve_id: 0, money: '400.00' })
    await accepted(submit(4, saved))
    // The latest run comes first: the new one is open with 1, and the one before it was withdrawn
    // with 5.
    expect(await runs()).toEqual([1, 5])

    await accepted(contract.stage(8))
    // The termination closes the second run as well and leaves the collection revoked, with status
    // 3.
    expect(await runs()).toEqual([5, 5])
    expect((await collection(saved.id)).status).toBe(3)
    expect((await contract.collect('400', saved.id)).code).not.toBe(0)
  })
})

describe('without approval', () => {
  test('a draft is put in force once, and its first payment is booked once', async () => {
    const contract = await newContract(shop, { no_approve: 0, is_first: 2, first_price: '100', pay_type: 1 })
    // The first payment of 100 is in the form, but nothing is booked while the contract is a
    // draft.
    expect(await contract.detail()).toMatchObject({ status: 1, receivables: '0.00' })
    await accepted(shop(`${contracts}/addEffect`, { id: contract.id }))
    expect((await shop(`${contracts}/addEffect`, { id: contract.id })).code).not.toBe(0)
    await accepted(contract.edit({ remark: '改期', no_approve: 1 }))
    // Leaving stage 5 and coming back to it must not book the first payment again, which would
    // show as 200.00 and a count of 2.
    await accepted(contract.stage(6))
    await accepted(contract.stage(5))
    expect(await contract.detail()).toMatchObject({
      status: 5,
      receivables: '100.00',
      returned_money_count: 1,
    })
  })

  test('a correction of a first payment reaches its collection, and none lies ahead', async () => {
    const contract = await newContract(shop, { is_first: 2, first_price: '100', pay_type: 1 })
    // `first_id` is the collection that was booked from the contract's first payment.
    const { first_id } = await contract.detail()
    await accepted(contract.edit({ pay_type: 3, sign_at: '2024-03-04' }))
    // The collection takes over the new way of payment and the signing date, and stays passed with
    // status 4.
    expect(await accepted(shop(`${collections}/detail?id=${first_id}`))).toMatchObject({
      type: 3,
      return_time: '2024-03-04',
      status: 4,
    })
    expect((await contract.edit({ sign_at: '2099-01-01' })).msg).toBe('签约时间不能晚于今天')
    expect((await contract.collect('1', '', '2099-01-01')).msg).toBe('付款时间不能晚于今天')
  })

  test('a first payment that was switched off is not booked', async () => {
    // `is_first` 1 means that there is no first payment, so the amount left in the form is
    // ignored. It is above the contract's 1000.10 and still does no harm.
    const contract = await newContract(shop, { is_first: 1, first_price: '9999', pay_type: 1 })
    expect(await contract.detail()).toMatchObject({ status: 5, receivables: '0.00' })
  })

  // Each row is a path from stage 5, and only its last step is judged. Repeating the current stage
  // is accepted, as in 6, 6 and 7, 7, but there is no way back from 7 or 8, nor from 5 to a draft.
  test.each([
    [[6, 5, 6, 6, 7, 7], true],
    [[6, 8], true],
    [[7, 6], false],
    [[7, 8], false],
    [[8, 5], false],
    [[1], false],
  ])('stages %j are accepted: %s', async (stages, allowed) => {
    const contract = await newContract(shop)
    // The steps before the last have to succeed, or a refusal at the end would prove nothing.
    for (const stage of stages.slice(0, -1)) await accepted(contract.stage(stage))
    expect((await contract.stage(stages.at(-1)!)).code === 0).toBe(allowed)
  })

  test('what is booked can be neither exceeded nor undone', async () => {
    const contract = await newContract(shop)
    // Booked at once, as this shop works without approval: 600 of 1000.10 leaves 400.10.
    const { id } = await accepted(contract.collect('600'))
    const other = await newCustomer(shop)
    // The attempts are functions, so each is sent only after the one before was answered. The
    // amounts miss their limit by a single cent: 400.11 against 400.10 owed, 600.01 against 600.00
    // collected, and 599.99 below what is booked.
    for (const [attempt, message] of [
      [() => contract.collect('400.11'), '收款金额不能超过应收款 400.10 元'],
      [() => contract.waive('400.11'), '减免金额不能超过应收款 400.10 元'],
      [() => contract.collect('1', id), '已通过的回款不能修改'],
      [() => contract.stage(8, '600.01'), '退款金额不能超过已收款 600.00 元'],
      [() => contract.edit({ money: '599.99' }), '合同金额不能低于'],
      [() => contract.edit({ customer_id: other }), '不能更换客户'],
      [() => contract.edit({ is_first: 2, first_price: '5', pay_type: 1 }), '首笔收款'],
    ] as const)
      expect((await attempt()).msg).toContain(message)
    // Shows that none of the refused attempts changed anything.
    expect((await contract.detail()).unreceivables).toBe('400.10')
  })

  // Covers what registration has to set up: without a source for leads, a follow-up tag or an
  // approval template, one of these steps would fail. The template exists although approval is not
  // in use, since the contract comes into force without it.
  test('a company that has just registered goes from customer to collection', async () => {
    const founder = await running.register()
    const contract = await newContract(founder)
    await accepted(contract.collect('1000.10'))
    expect(await contract.detail()).toMatchObject({ status: 5, unreceivables: '0.00' })
    const [tag] = await accepted(founder<Named[]>('/manage/customer/followTag/getList'))
    await accepted(
      founder('/manage/customer/follow/addOrUpdate', {
        customer_id: contract.customer_id,
        type: tag!.id,
        content: '已到店',
      }),
    )
    expect((await accepted(founder<Saved>(`${contracts}/getApproveInfo`))).flow_id).toBeGreaterThan(0)
  })
})

test('contracts and collections are closed to who lacks the right or the relation', async () => {
  const [helper, clerk] = [await running.as(partTimer), await running.as('13800000032')]
  // This one fails for want of the right, which the message shows; the strangers below are only
  // expected to get some refusal.
  expect((await helper(`${contracts}/addOrUpdate`, form(helper, 101))).msg).toContain('权限')
  const contract = await newContract(shop)
  const { id } = await accepted(contract.collect('1'))
  // The salesman's company works with approval and the shop without it, so to him the contract is
  // another company's. Reading and writing are both tried, on the contract and on its collection.
  for (const stranger of [clerk, seller])
    for (const reply of await Promise.all([
      stranger(`${contracts}/detail?id=${contract.id}`),
      stranger(`${contracts}/addOrUpdate`, form(stranger, contract.customer_id)),
      stranger(`${contracts}/updateStatus`, { id: contract.id, status: 8 }),
      stranger(`${contracts}/updateMoney`, { id: contract.id, reduction_money: '1' }),
      stranger(`${collections}/detail?id=${id}`),
      stranger(`${collections}/getList?contract_id=${contract.id}`),
    ]))
      expect(reply.code).not.toBe(0)
})

test('extra fields come back as they were sent, and an empty community is none', async () => {
  // The closing 0 in `obj_id`, for an area that was not chosen, has to come back too.
  const area = {
    name: '代理地区',
    field: 'area',
    type: 3,
    value: '浙江省_杭州市',
    obj_id: [330000, 330100, 0],
  }
  const agency = await newContract(seller, { type: 2, data: [area] })
  expect((await agency.detail()).data_list).toEqual([area])
  // The form sends a blank entry when no community was picked. It must come back as an empty list,
  // not as a community with a blank id.
  const garden = { name: '服务小区/乡村', field: 'garden', type: 2, value: '', obj_id: [''] }
  const service = await newContract(seller, { type: 1, data: [garden] })
  expect((await service.detail()).data_list).toEqual([{ ...garden, obj_id: [] }])
})

test('the tabs of the lists count what they list', async () => {
  const { stat_list } = await accepted(
    boss<{ stat_list: (Named & { num: number })[] }>(`${contracts}/stat?data_type=1`),
  )
  expect(stat_list.map(({ name }) => name)).toEqual(['生效', '审批中', '无效', '草稿'])
  for (const { id, num } of stat_list) {
    // The sample data must fill each tab, or an empty list would agree with a count of zero and
    // prove nothing.
    expect(num).toBeGreaterThan(0)
    expect(
      (await accepted(boss<PageData<ContractRecord>>(`${contracts}/getList?data_type=1&status=${id}`))).total,
    ).toBe(num)
  }
  // The order matters: position 0 becomes status 1, so ing, no, revoke and yes are read with 1 to
  // 4.
  for (const [place, counter] of ['ing', 'no', 'revoke', 'yes'].entries()) {
    const { total, stat_list } = await accepted(
      boss<{ total: number; stat_list: Record<string, number> }>(
        `${collections}/getList?data_type=1&status=${place + 1}`,
      ),
    )
    expect(total).toBeGreaterThan(0)
    expect(stat_list[`customer_sp_${counter}`]).toBe(total)
  }
})

// Each row gives a filter and the ids in the order expected. The first tab holds 206, 207 and 208,
// but `status=5` leaves out 208, which is terminated. The title also finds contracts by number and
// by the customer's mobile. In the last row 208 owes nothing, so 207 before it owes nothing
// either, and 206 carries the whole 20000.00.
test.each([
  ['', [208, 207, 206, 201, 202, 203, 204]],
  ['status=5', [207, 206]],
  ['status=1&type=8', [208]],
  ['status=3', [203, 204]],
  ['title=0206', [206]],
  ['title=13700000101&sign_id=5', [206, 202]],
  ['garden_id=61&money_mini=9900&money_max=18600', [207, 203]],
  ['status=1&order_field=unreceivables&order_type=asc', [207, 208, 206]],
])('the contracts of a customer with "%s"', async (query, ids) => {
  const { list } = await accepted(
    seller<PageData<ContractRecord>>(`${contracts}/getList?customer_id=101&data_type=1&${query}`),
  )
  expect(list.map(({ id }) => id)).toEqual(ids)
})

const receivablesOf = (user: Caller, customer_id: number) =>
  accepted(
    user<CustomerReceivables>(`/manage/customer/mall/getContractReceivablesList?customer_id=${customer_id}`),
  )

test("a customer's receivables list what their totals cover, without what never came into force", async () => {
  const { list, customer_info } = await receivablesOf(seller, 101)
  // Contracts 201 to 204 are left out: they are the draft, the one in approval, the refused and
  // the revoked one.
  expect(list.list?.map(({ id }) => id)).toEqual([208, 207, 206])
  // The figures have to add up: 56600 - 31500 - 5100 = 20000.
  expect(customer_info).toEqual({
    contract_count: 3,
    contract_money: '56600.00',
    receivables: '31500.00',
    reduction_money: '5100.00',
    un_receivables: '20000.00',
  })
})

test('a termination may be sent again after a lost reply, but not with another refund', async () => {
  const contract = await newContract(shop)
  await accepted(contract.collect('600'))
  await accepted(contract.stage(8, '400'))
  // The same request again is accepted but must not refund twice: 600 - 400 leaves 200.00, where a
  // second refund would give -200.00.
  await accepted(contract.stage(8, '400'))
  expect((await contract.stage(8, '100')).code).not.toBe(0)
  expect((await contract.detail()).receivables).toBe('200.00')
})

test('nothing is owed on a terminated contract, and its refund counts as not collected', async () => {
  const contract = await newContract(shop)
  await accepted(contract.collect('600'))
  await accepted(contract.waive('0.10'))
  await accepted(contract.stage(8, '250.50'))
  // Of the 600 collected, 250.50 goes back, which leaves 349.50. The rest of the 1000.10 counts as
  // waived: 650.60, which includes the 0.10 waived before.
  const figures = { receivables: '349.50', unreceivables: '0.00', reduction_money: '650.60' }
  expect(await contract.detail()).toMatchObject(figures)
  // The refund stands among the payments as a negative entry, so the list adds up to the 349.50 of
  // the totals.
  expect(await receivablesOf(shop, contract.customer_id)).toMatchObject({
    list: { list: [{ ...figures, receivables_list: [{ money: '600.00' }, { money: '-250.50' }] }] },
    customer_info: { receivables: '349.50', reduction_money: '650.60', un_receivables: '0.00' },
  })
  const whose = `customer_id=${contract.customer_id}`
  expect(await accepted(shop(`${contracts}/getList?${whose}`))).toMatchObject({ receivables: '349.50' })

  // In the statistics too, what was signed is what was collected, waived and is owed.
  const keyFigures = await accepted(shop<DayCount[]>('/manage/customer/stat/getBriefingList?data_type=2'))
  // Compared in cents, since sums of decimal amounts would not be exact.
  const figure = (name: string) => toCents(keyFigures.find(one => one.name === name)!.num)
  expect(figure('剩余应收款')).toBe(figure('合同成交额') - figure('收款总数') - figure('减免金额'))
  const customers = await accepted(
    shop<PageData<CustomerRecord>>('/manage/customer/mall/getList?data_type=2&size=500'),
  )
  // Adds up what each customer owes and compares it with the statistics. This works only while the
  // 500 asked for above hold all of the shop's customers on one page.
  const owed = await Promise.all(customers.list.map(({ id }) => receivablesOf(shop, id)))
  const sum = owed.reduce((total, { customer_info }) => total + toCents(customer_info.un_receivables), 0)
  expect(figure('剩余应收款')).toBe(sum)
})

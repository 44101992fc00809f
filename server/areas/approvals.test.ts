// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type {
  ApprovalProcessNode,
  ApprovalProgress,
  ApprovalRun,
  ApprovalRunDetail,
  ApprovalTemplate,
  ApprovalTemplateGroup,
  ExpenseClaim,
  SavedExpenseClaim,
} from '../../src/store/records/approvals'
import type { PageData } from '../../src/store/records/common'
import type { CustomerExpense } from '../../src/store/records/customers'
import { day, daysFrom } from '../frame/time'
import { collections } from '../model/collections'
import { contracts } from '../model/contracts'
import { messages } from '../model/messages'
import { departments } from '../model/organisation'
import {
  accepted,
  changePerson,
  leader,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type Caller,
} from '../testing'
import type { TestServer } from '../testing'

/**
 * Set anew by withFreshData for each group, so these may be used only inside hooks and tests, not
 * while the groups are being declared.
 */
let api: TestServer
let boss: Caller, director: Caller, seller: Caller, helper: Caller, service: Caller, junior: Caller

/** Gives the tests of a group fresh data. */
function withFreshData(): void {
  // The server must exist before anybody signs in. The data is fresh for a group, not for a test:
  // within a group, later tests see what earlier ones changed.
  beforeAll(async () => {
    api = await testServer()
    boss = await api.as(owner)
    director = await api.as(leader)
    seller = await api.as(salesman)
    helper = await api.as(partTimer)
    service = await api.as('13800000016')
    junior = await api.as('13800000120')
  })
  afterAll(() => api.server.close())
}

const run = '/manage/approve/run'
const process = '/manage/approve/process'
const template = '/manage/approve/template'
const claims = '/manage/customer/reimburse'
/**
 * The codes of update_status; the order of the names fixes their values.
 */
const [PASS, REFUSE, READ, REVOKE] = [1, 2, 3, 4]

/**
 * The large size keeps paging from cutting the list, and the ids stay in the order of the reply.
 * Without a type in the query the server takes the addressed side.
 */
const listed = async (user: Caller, query: string) =>
  (await accepted(user<PageData<ApprovalRun>>(`${run}/getList?size=500&${query}`))).list.map(({ id }) => id)
const waitingFor = (user: Caller) => listed(user, 'type=1&approve_status=1')
const detail = (id: number, user: Caller = boss) =>
  accepted(user<ApprovalRunDetail>(`${run}/detail?id=${id}`))
/**
 * Gives the raw reply, so that a test can wrap it in accepted or look at the refusal.
 */
const update = (user: Caller, id: number, update_status: number, more = {}) =>
  user(`${run}/updateStatus`, { id, update_status, ...more })
const nodesOf = (flow_id: number, user: Caller = boss) =>
  accepted(user<ApprovalProcessNode[]>(`${process}/getList?flow_id=${flow_id}`))
/**
 * Adds the start and the end, so a test names only the nodes between them. The reply is raw here
 * too.
 */
const setProcess = (flow_id: number, between: object[]) =>
  boss(`${process}/addOrUpdate`, { flow_id, data: [{ type: 1 }, ...between, { type: 4 }] })
/**
 * Reads the database directly; it is undefined when the user has no message.
 */
const lastMessage = (user_id: number) => messages(api.server.db).list({ user_id }).at(-1)

/** The names at each step between the start and the end. */
const courseOf = async (id: number) =>
  (await detail(id))
    .levelList!.slice(1, -1)
    .map(({ sign_list }) => sign_list!.map(({ user_name }) => user_name))

/**
 * A valid claim that tests change field by field. An empty id files a new claim, and an empty
 * client_id leaves it without a customer.
 */
const claimForm = {
  id: '',
  occur_at: '2024-03-05',
  image_paths: ['stored-files/voucher.png'],
  expense_usage: 1,
  price: '1200.50',
  remark: '',
  client_id: '',
}

/**
 * Goes the way of the form: saves the claim, starts its run, then looks the run up. Giving an id
 * in form submits an existing claim again.
 */
async function submitClaim(user: Caller, form = {}, to_user_data: object[] = []) {
  const saved = await accepted(user<SavedExpenseClaim>(`${claims}/addOrUpdate`, { ...claimForm, ...form }))
  await accepted(user(`${run}/add`, { flow_id: saved.flow_id, approve_id: saved.obj_id, to_user_data }))
  // The run's id is taken from the record's list, where the latest run stands first; a claim
  // submitted twice has two.
  const [latest] = await accepted(user<ApprovalRun[]>(`${run}/getLogList?type=3&approve_id=${saved.obj_id}`))
  return { claim: saved.obj_id, id: latest!.id }
}

describe('lists', () => {
  withFreshData()

  test('the workbench counts what waits for the user', async () => {
    const waiting = await waitingFor(boss)
    // Other waiting runs are allowed here; the count below is compared with the full list instead.
    expect(waiting).toEqual(expect.arrayContaining([401, 402, 403]))
    const { num } = await accepted(boss<ApprovalProgress>('/manage/approve/stat/getHomeInfo'))
    expect(num).toBe(waiting.length)
    // Somebody for whom nothing waits gets an empty list and no refusal.
    expect(await waitingFor(seller)).toEqual([])
  })

  test('filters', async () => {
    // Dates are counted from today, because the filters compare with the server's current day.
    const daysAgo = (days: number) => day(daysFrom(new Date(), -days))
    // The first query shows the order, latest first: 401, 403, 402. With days=1 the period is
    // seven days, and the create_at query covers a single day by giving it as both ends. The query
    // is passed to expect so that a failure names its row.
    for (const [query, expected] of [
      ['approve_status=1&user_id[0]=5&user_id[1]=15', [401, 403, 402]],
      ['approve_status=1&name=赵三', [403]],
      ['approve_status=1&flow_id=5&days=1', [401]],
      [`approve_status=1&create_at=${daysAgo(6)}~${daysAgo(6)}`, [402]],
      ['approve_status=2&status=4&user_id[0]=5', [405]],
      ['approve_status=3&read_status=2', [404]],
    ] as const)
      expect(await listed(boss, `type=1&${query}`), query).toEqual(expected)
    // The submitted side ignores tabs, so status alone narrows the seller's own runs.
    expect(await listed(seller, 'type=2&status=4')).toEqual([406, 405])
  })

  test('only its recipient marks a copy read; for others that does nothing', async () => {
    // The request is accepted although the seller has no copy to mark; the next line shows that
    // the owner's copy is still unread.
    await accepted(update(seller, 404, READ))
    expect(await listed(boss, 'approve_status=3&read_status=2')).toEqual([404])
    await accepted(update(boss, 404, READ))
    expect(await listed(boss, 'approve_status=3&read_status=2')).toEqual([])
    // Each recipient has his own mark, so the owner's reading leaves this copy unread.
    expect(await listed(service, 'approve_status=3&read_status=2')).toContain(404)
  })

  test('the report holds the runs of others only for who may see all data', async () => {
    // Fetched directly because the reply is the text of a file and not the usual envelope with a
    // code.
    const report = async ({ token }: Caller, query: string) =>
      (
        await fetch(`${api.server.url}${run}/getExportList?${query}`, { headers: { Authorization: token } })
      ).text()
    // Follows the order of the columns title, applicant, customer and amount, the last being
    // written in yuan with two decimals.
    expect(await report(boss, 'type=2&department_id=&time=')).toContain(
      '"李二的合同申请","李二","周甲","38600.00"',
    )
    // The filter is by the applicant's department, so the owner's runs from applicants elsewhere
    // drop out.
    expect(await report(boss, 'type=1&department_id=6')).not.toContain('李二')
    // The quotation mark is part of the search: it finds titles that end in 申请, but not the
    // heading 申请人, which is there even in an empty report.
    expect(await report(boss, 'type=1&time=2001-01-01,2001-12-31')).not.toContain('申请"')
    // The helper sees his own run and nobody else's, though the department is named in the query.
    const ofHelper = await report(helper, 'type=2&department_id=5')
    expect(ofHelper).toContain('赵三的合同申请')
    expect(ofHelper).not.toContain('李二')
  })
})

describe('deciding', () => {
  withFreshData()
  // Read from the database at each call, so it shows the state after the last request.
  const contractStatus = (id: number) => contracts(api.server.db).get(id)!.status

  test('a run is closed to who has no part in it, until he is mentioned', async () => {
    // Covers reading, remarking, reminding and submitting, so that no route is a way round the
    // others. Entries without a body are plain reads.
    for (const [path, body] of [
      [`${run}/detail?id=402`],
      [`${run}/getLogList?type=1&approve_id=202`],
      [`${run}/addRemark`, { id: 402, msg: '看看' }],
      [`${run}/updateReminder`, { id: 402 }],
      [`${run}/add`, { flow_id: 3, approve_id: 201 }],
      [`${claims}/detail?id=71`],
      [`${claims}/getReimburseList?id=101`],
    ] as [string, object?][])
      expect((await junior(path, body)).code, path).not.toBe(0)
    expect((await (await api.as(storeOwner))(`${run}/detail?id=402`)).code).not.toBe(0)

    // To be mentioned is enough: the same person who was turned away above can open the run
    // afterwards.
    await accepted(
      seller(`${run}/addRemark`, { id: 402, msg: '@员工20 请看', to_user_data: [{ to_user_id: 120 }] }),
    )
    expect((await detail(402, junior)).msgList!.at(-1)).toMatchObject({
      user_name: '李二',
      to_user_name: '员工20',
    })
    expect(lastMessage(120)?.title).toBe('李二在审批中提到了您')
  })

  test('only the signer in turn decides, and only the applicant revokes', async () => {
    // Three ways to be the wrong person: the applicant can't pass his own run, a colleague can't
    // decide out of turn, and the signer can't revoke what he didn't submit.
    expect((await update(seller, 402, PASS)).msg).toContain('不由您审批')
    expect((await update(director, 402, REFUSE)).msg).toContain('不由您审批')
    expect((await update(boss, 402, REVOKE)).msg).toBe('只有申请人可以撤销')
    await accepted(seller(`${run}/updateReminder`, { id: 402 }))
    // The reminder goes to the person whose turn it is, and its page leads to this run.
    expect(lastMessage(7)).toMatchObject({
      title: '李二催您审批',
      page: expect.stringContaining('id=402&type=1'),
    })
  })

  test('an opinion takes files of the upload store only', async () => {
    const attach = (value: string) => update(boss, 403, PASS, { file_path: [{ name: '报价.pdf', value }] })
    expect((await attach('https://elsewhere.example/a.pdf')).code).not.toBe(0)
    // Still waiting, so the refused file also stopped the decision it came with.
    expect(await waitingFor(boss)).toContain(403)
  })

  test('a batch is passed whole or not at all', async () => {
    // Leaves the reply raw, since the first batch is expected to fail.
    const passAll = (ids: number[]) => boss(`${run}/updateStatusMulti`, { ids, update_status: PASS })
    // 405 has already been decided, so it spoils the batch. 402 could have been passed alone, and
    // the contract's status shows that it wasn't.
    expect((await passAll([402, 405])).code).not.toBe(0)
    expect(contractStatus(202)).toBe(2)

    // The claim has the owner at two steps; one tap decides one of them.
    await accepted(passAll([402, 401, 401]))
    // Still under way: though 401 was sent twice, only one of the owner's two steps was decided.
    expect((await detail(401)).info.status).toBe(2)
    expect(contractStatus(202)).toBe(5)
    expect((await update(boss, 402, PASS)).msg).toContain('已结束')
    // Passing the contract made its first collection, and only one.
    expect(collections(api.server.db).list({ contract_id: 202 })).toHaveLength(1)
  })

  test('a contract is revoked, submitted again with a further copy, refused, and keeps its runs', async () => {
    // 赵三 is given the role of the sales people, without which he couldn't submit a contract.
    await accepted(changePerson(boss, 15, { user_role_ids: [2] }))
    const submit = (to_user_data: object[] = []) =>
      helper(`${run}/add`, { flow_id: 3, approve_id: 210, to_user_data })
    // Run 403 is still open for this contract, and a record can't have two open runs.
    expect((await submit()).msg).toContain('请勿重复提交')
    // Revoking frees the contract for another submission, sets its status to 4 and takes the run
    // from the owner's list.
    await accepted(update(helper, 403, REVOKE))
    expect(contractStatus(210)).toBe(4)
    expect(await waitingFor(boss)).not.toContain(403)

    // Only a copy node takes further people.
    await accepted(
      submit([
        { id: 33, user_id: 18 },
        { id: 32, user_id: 15 },
      ]),
    )
    // The latest run comes first and the revoked one stays in the list.
    const [again, first] = await accepted(helper<ApprovalRun[]>(`${run}/getLogList?type=1&approve_id=210`))
    expect(first!.id).toBe(403)
    // 周六 was added at the copy node 33. The person sent for node 32 is missing from the first
    // step, because that node is for approvers.
    expect(await courseOf(again!.id)).toEqual([['王一'], ['钱四', '周六']])

    const file_path = [{ name: '底价.pdf', value: 'stored-files/a.pdf' }]
    await accepted(update(boss, again!.id, REFUSE, { content: '价格太低', file_path }))
    expect(contractStatus(210)).toBe(3)
    // The applicant is told the reason along with the result.
    expect(lastMessage(15)?.content).toContain('价格太低')
    // Index 0 is the start, so this is the first approver's step. The file was sent as a stored
    // path and comes back as an address on the server.
    expect((await detail(again!.id)).levelList![1]).toMatchObject({
      status: 4,
      sign_list: [{ content: '价格太低', file_path: [{ value: `${api.server.url}/stored-files/a.pdf` }] }],
    })
  })

  test("a collection is given its run's result", async () => {
    // A function, so that the record is read again after the decision.
    const payment = () => collections(api.server.db).get(301)!
    // The collection carries the id of its own run in approve_id.
    await accepted(update(director, payment().approve_id, REFUSE, { content: '未到账' }))
    expect(payment()).toMatchObject({ status: 2, refuse_reason: '未到账' })
  })
})

describe('claims', () => {
  withFreshData()
  // Saves without starting a run, and leaves the reply raw for the refusals below.
  const save = (user: Caller, form: object) => user(`${claims}/addOrUpdate`, { ...claimForm, ...form })

  test('a claim is passed by two approvers and then copied', async () => {
    // For a single named member the process list gives approval_type 0, so the same value is sent
    // here.
    const approver = (id: number) => ({ type: 2, process_type: 1, user_ids: [id], approval_type: 0 })
    await accepted(setProcess(5, [approver(18), approver(7), { type: 3, user_ids: [16] }]))
    const { id, claim } = await submitClaim(seller, { client_id: 101 })
    expect(lastMessage(18)?.title).toBe('报销审批待您处理')
    // The owner is the second approver; nothing waits for him until the first has passed the run.
    expect(await waitingFor(boss)).not.toContain(id)
    // An open run locks its claim, otherwise the approvers would decide on something that had
    // changed.
    expect((await save(seller, { id: claim })).msg).toBe('该报销单正在审批中')

    // A run keeps the process with which it began.
    await accepted(setProcess(5, [approver(7)]))
    await accepted(update(director, id, PASS))
    // One approval is still missing, so the copy hasn't been sent. With the process saved just
    // above, which has no copy node, it never would be.
    expect(await listed(service, 'approve_status=3')).not.toContain(id)
    // The last approval ends the run; only now do the copy and both messages go out.
    await accepted(update(boss, id, PASS))
    expect(await listed(service, 'approve_status=3&read_status=2')).toContain(id)
    expect([lastMessage(5)?.title, lastMessage(16)?.title]).toEqual(['报销审批已通过', '报销审批抄送给您'])

    // Asked by the recipient of the copy; the claim is listed under the customer it named, with
    // its run and result.
    const ofCustomer = await accepted(service<CustomerExpense[]>(`${claims}/getReimburseList?id=101`))
    expect(ofCustomer[0]).toMatchObject({ id: claim, approve_id: id, approval_status: 3, price: '1200.50' })
    // A passed claim is final and can't be submitted again.
    expect((await seller(`${run}/add`, { flow_id: 5, approve_id: claim })).msg).toBe('该报销单已审批通过')
  })

  test('a refused claim is corrected by who filed it; its old run shows what was refused', async () => {
    const { image_paths, image_urls } = await accepted(seller<ExpenseClaim>(`${claims}/detail?id=71`))
    // The claim was filed by the seller, so not even the owner may correct it.
    expect((await save(boss, { id: 71 })).code).not.toBe(0)
    // Two of the vouchers are kept, so that the old run and the new one must differ.
    const { id } = await submitClaim(seller, { id: 71, image_paths: image_paths.slice(0, 2) })
    // Looks for the field by its label in the form that the run itself shows.
    const vouchers = async (id: number) =>
      (await detail(id)).info.arr_list!.find(({ name }) => name === '附件')?.value
    expect(await vouchers(id)).toEqual(image_urls.slice(0, 2))
    // The run of the refused submission still shows all the vouchers, so a run doesn't follow
    // later changes of its claim.
    expect(await vouchers(405)).toEqual(image_urls)
  })

  // Each row changes one field of a valid form, so the refusal can only come from that field. The
  // last row needs somebody who doesn't follow up customer 101, which is why the junior files.
  test.each([
    [{ price: '0' }, '费用总金额'],
    [{ image_paths: [] }, '请上传费用凭证'],
    [{ image_paths: ['https://elsewhere.example/a.png'] }, '不正确'],
    [{ occur_at: '2999-01-01' }, '不能晚于今天'],
    [{ client_id: 101 }, '跟进人'],
  ])('%o is refused', async (form, message) => {
    expect((await save(junior, form)).msg).toContain(message)
  })

  test('a company that has just registered files and passes one', async () => {
    // Uses a company without prepared data, so it depends on what registration sets up.
    const founder = await api.register()
    const groups = await accepted(founder<ApprovalTemplateGroup[]>(`${template}/getList`))
    // Each group is flattened to its name followed by the names of its templates.
    expect(groups.map(({ name, list }) => [name, ...list.map(({ name }) => name)])).toEqual([
      ['业务', '合同'],
      ['财务', '回款', '报销'],
    ])
    const { id } = await submitClaim(founder)
    // The founder applies and decides: a company of one person can still finish a run.
    await accepted(update(founder, id, PASS))
    expect((await detail(id, founder)).info.status).toBe(3)
  })
})

describe('settings', () => {
  withFreshData()

  test('they need their right', async () => {
    // The requests are well formed and the seller is a member, so what he lacks is the right to
    // change settings.
    for (const [path, body] of [
      [`${template}/updateStatus`, { id: 5, status: 2 }],
      [`${template}/addOrUpdate`, { id: 5, auto: 1 }],
      [`${process}/addOrUpdate`, { flow_id: 5, data: [{ type: 1 }, { type: 4 }] }],
    ] as const)
      expect((await seller(path, body)).code, path).not.toBe(0)
  })

  test('what the editor got can be sent back; nodes keep their ids, and the end stays last', async () => {
    const loaded = await accepted(boss<ApprovalTemplate>(`${template}/detail?id=3`))
    // The record has fields that can't be changed, such as the icon and the form; they are
    // ignored. The choice is sent as text and must come back as a number.
    await accepted(boss(`${template}/addOrUpdate`, { ...loaded, auto: '3' }))
    expect(await accepted(boss(`${template}/detail?id=3`))).toEqual({ ...loaded, auto: 3 })

    // Relies on template 3 having exactly one approver node and one copy node.
    const [start, approver, copy, end] = await nodesOf(3)
    // A node as the editor holds it before a kind was chosen: no id, and empty text where a number
    // belongs.
    const neverSet = {
      flow_id: '',
      type: 2,
      process_type: '',
      department_ids: [0],
      user_ids: [],
      approval_type: 0,
    }
    const ofAnotherTemplate = (await nodesOf(4))[1]!
    // Deliberately out of order, with the end in the middle, a field that only the editor knows,
    // and a node whose id belongs to another template.
    const data = [
      start,
      copy,
      end,
      { ...approver, approverText: '指定成员：王一' },
      neverSet,
      ofAnotherTemplate,
    ]
    await accepted(boss(`${process}/addOrUpdate`, { flow_id: '3', data }))
    // The moved nodes keep their ids and take the order sent. The foreign node becomes a new one
    // with its own id, and the end is back in last place.
    expect(await nodesOf(3)).toEqual([
      start,
      copy,
      approver,
      expect.objectContaining({ process_type: '' }),
      { ...ofAnotherTemplate, id: expect.any(Number), flow_id: 3 },
      end,
    ])
    // The node was copied rather than moved, so its own template is unchanged.
    expect((await nodesOf(4))[1]).toEqual(ofAnotherTemplate)
    expect((await setProcess(3, [{ type: 2, process_type: 1, user_ids: [30] }])).code).not.toBe(0)
  })

  describe('who is asked when somebody of 一组, under 销售部, applies', () => {
    // The outer hook runs first, so the database is there to be changed. Two heads are set so that
    // the cases show a step with several signers.
    beforeAll(() => departments(api.server.db).update(6, { leader_ids: [101, 102] }))
    const group = ['员工01', '员工02']

    test.each<[string, object, string[][]]>([
      [
        'his own heads, not the members of before',
        { process_type: 2, department_layers: 1, user_ids: [5] },
        [group],
      ],
      ['the head above', { process_type: 2, department_layers: 2 }, [['周六']]],
      [
        'no such head: the stand-in',
        { process_type: 2, department_layers: 9, responsible_exist: 1 },
        [['王一']],
      ],
      ['no such head: skipped', { process_type: 2, department_layers: 9, responsible_exist: 2 }, [[]]],
      ['heads from below', { process_type: 3, department_layers: 5, approval_order: 1 }, [group, ['周六']]],
      ['heads from above', { process_type: 3, department_layers: 2, approval_order: 2 }, [['周六'], group]],
      ['his choice', { process_type: 4, user_ids: ['0'], responsible_exist: 2 }, [['王一']]],
      [
        'copies',
        { type: 3, user_ids: [16, 18], msg_layers: [2, 1], applicant_msg: 2 },
        [['钱四', '周六', ...group, '员工20']],
      ],
    ])('%s', async (_, node, names) => {
      // The type stands before the spread, so the copy case can replace 2 with 3.
      await accepted(setProcess(5, [{ type: 2, ...node }]))
      expect(await courseOf((await submitClaim(junior)).id)).toEqual(names)
    })

    test('he sees his heads before he submits', async () => {
      await accepted(setProcess(5, [{ type: 2, process_type: 2, department_layers: 2 }]))
      // Before any run exists the list already resolves the level for the caller; names are keyed
      // by user id.
      expect((await nodesOf(5, junior))[1]).toMatchObject({
        department_name: ['销售部'],
        user_name: { 18: '周六' },
      })
    })
  })

  test('a disabled template starts no run', async () => {
    await accepted(boss(`${template}/updateStatus`, { id: 5, status: 2 }))
    // Claim 71 could otherwise be submitted again, so the template's state is what stops it.
    expect((await seller(`${run}/add`, { flow_id: 5, approve_id: 71 })).msg).toContain('已停用')
    expect((await seller(`${claims}/addOrUpdate`, claimForm)).msg).toContain('已停用')
    // Run 401 began before the template was disabled and can still be decided.
    await accepted(update(boss, 401, PASS))
  })
})

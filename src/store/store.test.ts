/*
 * Exercises the store through `dispatch` and `commit` alone, with the network replaced by a stub
 * of `fetch`. A test puts replies into `answers` by path, calls an action, and then checks the
 * request recorded in `sent`, the store's state or what reached storage. Both tables are emptied
 * before each test, but state and storage carry over from one test to the next, so some
 * expectations depend on the order in which the tests stand.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getStorageSync } from '@/platform/storage'
import { newEntry } from '@/utils/entry'

vi.mock('@/platform/feedback', () => ({ showToast: () => {}, showLoading: () => {}, hideLoading: () => {} }))

/**
 * `type` is the Content-Type header, and `fields` are the decoded parameters, wherever the request
 * carried them.
 */
interface Sent {
  path: string
  type: string
  fields: unknown
}

/** What the server got, and what it answers by path: a reply, or one that comes later. */
const sent: Sent[] = []
const answers: Record<string, unknown> = {}
// The stub must be in place before the store is imported below, so that no module can take hold of
// the real `fetch` while it loads.
vi.stubGlobal('fetch', async (url: string, call: { headers: Record<string, string>; body?: string }) => {
  const [path = '', query] = url.split('?')
  const type = call.headers['Content-Type']!
  const text = call.body ?? query ?? ''
  // JSON keeps its numbers, while an address or a form turns each value into text. That is why the
  // same kind of parameter is expected as '3' in one case and as 1 in another.
  const fields = text.startsWith('{') || text.startsWith('[') ? JSON.parse(text) : formFields(text)
  // Recorded before the reply is awaited, so a request counts as sent even while its answer is
  // still pending.
  sent.push({ path, type, fields })
  // A path without an answer succeeds with empty data, so a test only sets the replies it cares
  // about. Awaiting also lets an answer be a promise that the test resolves later.
  const reply = await (answers[path] ?? { code: 0, msg: '成功', data: {} })
  return { text: async () => JSON.stringify(reply) }
})
const formFields = (text: string) => Object.fromEntries(new URLSearchParams(text))
const ok = (data: unknown) => ({ code: 0, msg: '成功', data })
/**
 * It has no `data` at all; the last test also tries a refusal with empty data.
 */
const refusal = { code: 5, msg: '没有权限' }

/**
 * Imported dynamically because static imports are hoisted and would run before `fetch` is stubbed.
 */
const { commit, dispatch, signedIn, state } = await import('.')
const { post } = await import('./call')

beforeEach(() => {
  sent.length = 0
  // The object is emptied in place because the stub reads this same one.
  for (const path of Object.keys(answers)) delete answers[path]
})

describe('what a call sends', () => {
  // Its `name` clashes on purpose with that of `sweep`, to show which of the two is sent.
  const field = { house_type: 2, name: 'from the form' }
  const sweep = { id: undefined, name: 'a', phone: '1', wechat: '', regionIds: [], address: '' }
  // Each row holds a title, a function that makes the call, and the fields expected. The call is
  // wrapped so that it runs inside its test, after the reset, and not while the table is built.
  test.each([
    [
      'plain names',
      () => dispatch('getCluePageList', { listType: 3, page: 1 }),
      { list_type: '3', page: '1' },
    ],
    ['a name of its own', () => dispatch('getCensusList', { id: 21 }), { user_id: '21' }],
    ['the name as it stands', () => dispatch('getPurchaseList', { supplierId: 13 }), { supplierId: '13' }],
    ['a default', () => dispatch('getClueTypeList'), { list_type: '1' }],
    ['no default over a value', () => dispatch('getClueTypeList', { listType: 2 }), { list_type: '2' }],
    [
      'a list in an address',
      () => dispatch('getPurchaseCartGetOrderDetail', { ids: [4, 5] }),
      { ids: '4,5' },
    ],
    [
      'a list in a body',
      () => dispatch('addMultiTag', { clueId: 1, ids: [4, 5] }),
      { clue_id: 1, ids: [4, 5] },
    ],
    [
      'empty text in a body',
      () => dispatch('setPoolLimit', { type: 1, deptIds: '' }),
      { type: 1, dept_ids: '' },
    ],
    [
      "a form's own fields, which win",
      () => dispatch('addOrUpdateSweepFloor', { ...sweep, field }, newEntry()),
      { name: 'from the form', phone: '1', wechat: '', region_ids: [], address: '', house_type: 2 },
    ],
    ['a bare list', () => dispatch('editConditionTag', []), []],
    ['a list by name', () => dispatch('deletePurchaseCart', [4, 5]), { ids: [4, 5] }],
    [
      'one key for each applicant',
      () => dispatch('getApproveList', { page: 1, userId: [5, 7], type: 1, approveStatus: 3 }),
      { page: '1', 'user_id[0]': '5', 'user_id[1]': '7', type: '1', approve_status: '3' },
    ],
    [
      'no status of approvals that the user submitted',
      () => dispatch('getApproveList', { userId: '', type: 2, approveStatus: 3 }),
      { type: '2' },
    ],
    [
      'of an opinion only what is there',
      () =>
        dispatch('updateStatus', { id: 9, status: 3, content: '', filePath: [], toUserDate: [] }, newEntry()),
      { id: 9, update_status: 3 },
    ],
  ])('%s', async (_, call, fields) => {
    await call()
    // Comparing the whole list also proves that exactly one request went out.
    expect(sent.map(call => call.fields)).toEqual([fields])
  })

  // The two action names differ only in the case of their last letters. The first sends form text,
  // in which the list of paths becomes the JSON text '["a"]'; the second sends JSON.
  test('the two recharges of one path differ in their form', async () => {
    const change = { id: 5, amount: '8', type: 1 }
    const booking = { ...change, walletType: 1, flowType: 2, account: '', remarks: 'b' } as const
    await dispatch('preDepositRechargeAPI', { ...change, certificatePaths: ['a'] }, newEntry())
    await dispatch('preDepositRechargeApi', booking, newEntry())
    expect(sent).toMatchObject([
      { type: expect.stringContaining('urlencoded'), fields: { amount: '8', certificate_paths: '["a"]' } },
      { type: expect.stringContaining('json'), fields: { amount: '8', remarks: 'b' } },
    ])
  })

  test("the company's lead rules and the user's own have paths of their own", async () => {
    await dispatch('postConfigurationDetail', { addHelper: 1 })
    await dispatch('postConfigurationDetail', { platform: 2, addHelper: 0 })
    expect(sent).toMatchObject([
      { path: '/manage/clue/config/addOrUpdate', fields: { add_helper: 1 } },
      { path: '/manage/clue/pConfig/addOrUpdate', fields: { add_helper: 0 } },
    ])
  })
})

test('the compiler asks for the amount of whatever moves money', async () => {
  // @ts-expect-error No amount.
  await dispatch('updateMoney', { id: 1 }, newEntry())
  // @ts-expect-error No amount.
  await dispatch('addContract', { id: 1, title: '合同', no_approve: 1 }, newEntry())
  expect(sent).toHaveLength(2)
  // @ts-expect-error The sum would be lost on the way.
  post<unknown, { id: number; sum: number }>('/pay').send('id')
})

describe('names', () => {
  // The reply stands in the first place of the list and the second stays undefined, with a single
  // request sent.
  test('an action that two modules define sends once and answers with a list', async () => {
    answers['/account/user/role/list'] = ok([{ id: 1, name: '销售' }])
    const [roles, second] = await dispatch('getRoleList')
    expect(roles?.data).toMatchObject([{ name: '销售' }])
    expect(second).toBeUndefined()
    expect(sent).toHaveLength(1)
  })

  test('a mutation that two modules define changes both, each by its own rule', () => {
    const goods = { goods_id: 1, goods_name: '砖', photo_url: 'a' }
    const order = { id: 1, supplier_id: 13, supplier_name: '', company_id: 13 }
    commit('setBuyAgainOrderDetail', {
      ...order,
      goods_items: [{ goods, sku_list: [{ id: 0, goods_id: 1, goods_sku_id: 5, goods_count: 1 }] }],
    })
    const member = { addProducts: { id: 5 }, number: 1, selectSkuId: 8, selectSkuValue: '', imgUrl: '' }
    commit('newCartList', member)

    // No `index` is given, so only the cart's row with SKU 8 goes from 1 to 3, and the order
    // bought again keeps its 1.
    commit('changeNumber', { id: 5, selectSkuId: 8, number: 3 })
    expect([state.product.cartList[0]!.number, state.purchase.buyAgainSkuId[0]!.goodCount]).toEqual([3, 1])
    // Here `index` and `indexSub` point into the order, which goes from 1 to 4. Without
    // `selectSkuId` the cart stays at 3, although `id` is 5 in both calls.
    commit('changeNumber', { id: 5, index: 0, indexSub: 0, number: 4 })
    expect([state.product.cartList[0]!.number, state.purchase.buyAgainSkuId[0]!.goodCount]).toEqual([3, 4])
  })

  test('an unknown name does nothing and is logged', async () => {
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {})
    // The cast gets an unknown name past the type check.
    expect(await dispatch('nothing' as 'getStatus')).toBeUndefined()
    commit('nothing' as 'clearMembers')
    expect(warned).toHaveBeenCalledTimes(2)
    expect(sent).toEqual([])
  })
})

describe('the sign-in record', () => {
  const user = (name: string) => ({ id: 7, name, company: { id: 12, type: 1 } })
  const record = { token: 'first', role: 1, is_manage: 1, first_login: 2, id: 7, user: user('王一') }
  const signIn = () => {
    answers['/account/user/auth/login'] = ok(record)
    return dispatch('login', { type: 1, account: '13800000007', password: 'x' })
  }
  // A missing record reads as empty text, which JSON.parse would reject, so it is read as 'null'
  // and gives null.
  const stored = () => JSON.parse(String(getStorageSync('loginData') || 'null'))

  test('is kept after signing in, and only then', async () => {
    answers['/account/user/auth/login'] = refusal
    expect(await dispatch('login', { type: 1 })).toMatchObject({ code: 5 })
    // This holds only while no earlier test has signed in, since storage isn't cleared between
    // tests.
    expect([getStorageSync('token'), stored()]).toEqual(['', null])
    await signIn()
    expect([getStorageSync('token'), stored()]).toEqual(['first', record])
    expect(signedIn.value.user.name).toBe('王一')
  })

  test("takes the user's own detail, but no colleague's", async () => {
    await signIn()
    answers['/account/user/index/details'] = ok({ id: 7, name: '李二', role: [{ id: 2, name: '销售' }] })
    // The stub answers with user 7 even here, so it is the id in the request that keeps the record
    // from changing.
    await dispatch('getUserDetail', { id: 5 })
    expect(signedIn.value.user.name).toBe('王一')
    await dispatch('getUserDetail')
    // The detail is merged in: the name changes, while the token, the company and the record's own
    // `role` of 1 stay, although the reply brings a list of roles.
    expect(signedIn.value).toMatchObject({ ...record, user: user('李二') })
    expect(stored()).toEqual(signedIn.value)
  })

  test.each([
    ['signed out', () => commit('clearLoginData'), undefined],
    ['switched company', () => dispatch('switchCompany', { companyId: 20 }), '王一@20'],
  ])('stays without a detail that arrives after the user has %s', async (_, leave, name) => {
    await signIn()
    // A placeholder until the promise below hands over its `resolve`, which happens at once, as a
    // promise runs its function synchronously.
    let arrive = (_reply: unknown) => {}
    answers['/account/user/index/details'] = new Promise(resolve => (arrive = resolve))
    answers['/account/company/index/switch'] = ok({ ...record, token: 'second', user: user('王一@20') })
    const late = dispatch('getUserDetail')
    await leave()
    arrive(ok(user('王一')))
    await late
    expect(signedIn.value.user.name).toBe(name)
    expect(stored()?.user.name).toBe(name)
  })

  test('begins with nothing of what the last user had loaded', async () => {
    commit('setOfficial', true)
    commit('setDepartment', [{ id: 1, name: '示范品牌' }] as typeof state.my.departmentList)
    commit('clearLoginData')
    await signIn()
    expect(state.my.departmentList).toEqual([])
    // `official` outlives the sign-out, unlike the departments.
    expect(state.common.official).toBe(true)
  })

  test('stays as it was when a company refuses the switch', async () => {
    await signIn()
    answers['/account/company/index/switch'] = refusal
    expect(await dispatch('switchCompany', { companyId: 13 })).toBeUndefined()
    expect(signedIn.value.token).toBe('first')
  })
})

describe('the organisation', () => {
  // The second person's own id equals the department's, and the third has no list of departments;
  // neither may count as its manager.
  const staff = [
    { id: 18, competent_department_ids: [5] },
    { id: 5, competent_department_ids: [] },
    { id: 7 },
  ]

  test('the address book marks who leads the listed department', async () => {
    answers['/account/user/index/list'] = ok({ list: staff })
    const picked = await dispatch('getAddressBook', { departmentId: 5, noCache: true })
    expect(picked?.data.list.map(person => person.isManager)).toEqual([true, false, false])
    // With `noCache` the caller gets the list, but the kept address book remains empty.
    expect(state.my.addressBook).toEqual([])
    await dispatch('getAddressBook', { departmentId: 5 })
    expect(state.my.addressBook).toHaveLength(3)
    expect(sent.at(-1)!.fields).toEqual({ size: '65535', page: '1', status: '1', department_id: '5' })
  })

  test('departments answer with the tree; a search leaves the kept one alone', async () => {
    const path = '/account/user/department/list'
    answers[path] = ok([{ id: 1, name: '示范品牌' }])
    expect(await dispatch('getDepartmentList')).toEqual([{ id: 1, name: '示范品牌' }])
    answers[path] = ok([])
    expect(await dispatch('getDepartmentList', { searchVal: '售' })).toEqual([])
    expect(state.my.departmentList).toHaveLength(1)
    answers[path] = refusal
    expect(await dispatch('getDepartmentList')).toBeUndefined()
    // A refused load of the whole tree empties the kept one, whereas the search above, which found
    // nothing, left it.
    expect(state.my.departmentList).toEqual([])
  })

  test('rights are the actions of each module, from the last tree alone', () => {
    const node = (key: string, children?: unknown) => ({ key, children })
    type Tree = Parameters<typeof commit<'setUserRightList'>>[1]
    // Modules stand on the second level and actions on the third. "examine" has no actions and so
    // gives no right.
    const tree = [node('sales', [node('clue', [node('use'), node('data')]), node('examine')]), node('more')]
    commit('setUserRightList', tree as Tree)
    expect(state.my.authList).toEqual(['clue_use', 'clue_data'])
    expect(state.my.userRightList[0]!.children![1]!.children).toEqual([])
    // The missing children are filled in on the store's copy, not on the tree passed in.
    expect(tree[1]!.children).toBeUndefined()
    commit('setUserRightList', [])
    expect(state.my.authList).toEqual([])
  })
})

test('what a refusal brings replaces no list, and leaves no former lead open', async () => {
  const full = ok({ list: [{ id: 1 }], valid_num: 1 })
  // The full reply comes first, so that the two refusals have something they could wrongly
  // replace.
  for (const reply of [full, refusal, { ...refusal, data: {} }]) {
    answers['/manage/customer/mall/getList'] = answers['/manage/basic/aptRemind/getPageList'] = reply
    // This action expects the list itself as `data`, not wrapped in `list`.
    answers['/manage/approve/process/getList'] = reply === full ? ok([{ id: 1 }]) : reply
    answers['/manage/clue/index/detail'] = reply === full ? ok({ id: 1 }) : reply
    await Promise.all([
      dispatch('getClientPageList'),
      dispatch('getRemindList'),
      dispatch('getProcessList'),
      dispatch('getDetail'),
    ])
    expect(state.client.clientsInfo).toEqual([{ id: 1 }])
    expect(state.remind.remindList).toEqual([{ id: 1 }])
    expect(state.approve.processList).toEqual([{ id: 1 }])
    // The lead is the exception: a refusal empties it, so the former one isn't shown in place of
    // the one asked for.
    expect(state.clues.cluesDetail).toEqual(reply === full ? { id: 1 } : {})
  }
})

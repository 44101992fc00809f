/*
 * Handles the customer's own record: his detail, the form that creates or edits him, the search
 * for doubles, pins, tags, collaborators and the money on his contracts. A route that is given an
 * id gets the customer through permittedCustomer to read or pin him and through changeableCustomer
 * to edit him. Forms and choices are checked before the write, and the log line follows it, so a
 * refused choice is neither stored nor logged. Money is added up in cents by the ledger and
 * converted with fromCents on its way out.
 */
import type { Named } from '../../src/store/records/common'
import type { Collaborator, CustomerDetail, CustomerReceivables } from '../../src/store/records/customers'
import { SourceSubType } from '../../src/utils/clue-codes'
import { CollectionStatus } from '../../src/utils/contract-codes'
import { fromCents } from '../../src/utils/money'
import { refuse, type Api, type Call } from '../frame/api'
import { matches, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { ledgerOf } from '../model/balances'
import { contractRecord } from '../model/contract-replies'
import { isConcluded, type Contract } from '../model/contracts'
import { changeableCustomer, permittedCustomer, shownContracts } from '../model/customer-access'
import { tellCollaborators } from '../model/customer-messages'
import { customerReplies, pinnedAt } from '../model/customer-replies'
import { customerTags } from '../model/customer-settings'
import {
  createCustomer,
  customers,
  customerWithMobile,
  updateCustomer,
  type Customer,
} from '../model/customers'
import { logOperation } from '../model/operation-log'
import { checkColleagues, memberOf, namesOf } from '../model/organisation'
import { checkSource, sourceOfKind } from '../model/sources'

const ofCustomer = { customer_id: read.id() }

const formFields = {
  name: read.text(50).called('姓名').required('请输入姓名'),
  mobile: read.mobile(),
  wechat: read.text(50).called('微信号'),
  remark: read.text(200).called('备注'),
  source_type_id: read.id().or(0),
  source_id: read.id().or(0),
}
type Form = read.Input<typeof formFields>

/**
 * Throws at the first rule that the form breaks. The customer as he stands is given for an edit
 * and left out for a new one, which makes the comparisons with him below come out as a change.
 */
function checkForm({ db, company }: Call, form: Form, before?: Customer): void {
  const { mobile, wechat, source_type_id, source_id } = form
  // One way of contact is enough. A customer who has neither already may be saved without one, so
  // that his other fields can still be edited, but taking away the last one is refused.
  if (!mobile && !wechat && (!before || before.mobile || before.wechat))
    throw refuse('请输入微信或者手机号码')
  // An unchanged number isn't looked up, as the search would find the customer himself as its
  // holder.
  const holder = mobile === before?.mobile ? undefined : customerWithMobile(db, company.id, mobile)
  if (holder)
    throw refuse(`该手机号已是客户“${holder.name}”，跟进人：${namesOf(db, company.id)(holder.follow_id)}`)

  // A source that stays as it was may have been deleted since.
  if (source_type_id === before?.source_type_id && source_id === before.source_id) return
  checkSource(db, company.id, source_type_id, source_id)
  // A source id means something only together with its type: 101 is customer 101 just when the
  // type is the company's source for customers. For a new customer the id to compare with is
  // undefined, so the rule can't apply.
  if (source_id === before?.id && source_type_id === sourceOfKind(db, company.id, SourceSubType.customer)?.id)
    throw refuse('介绍人不能是客户本人')
}

function chosenTags({ db, company }: Call, ids: number[]): Named[] {
  // The condition on pid leaves out the groups, so that only tags inside a group can be chosen.
  const tags = customerTags(db).list({ company_id: company.id }, ({ id, pid }) => pid > 0 && ids.includes(id))
  // Fewer rows than ids means that some id is unknown, is a group or belongs to another company.
  // The ids must come without repeats: [11, 11] would find one tag for two ids and be refused.
  if (tags.length < ids.length) throw refuse('标签不存在或已删除')
  return tags
}

/**
 * Makes user_ids the whole set of collaborators and works out the difference itself. With 15 and
 * 18 before and 18 and 16 sent, 16 joins, 15 leaves and 18 is neither checked, told nor logged
 * again.
 */
function setCollaborators(call: Call, customer: Customer, user_ids: number[]): void {
  const { db, company } = call
  const before = customer.cooperation_user_ids
  // The user who follows the customer is dropped from the list without a refusal, so he is never
  // stored as his own collaborator.
  const after = user_ids.filter(id => id !== customer.follow_id)
  const joining = after.filter(id => !before.includes(id))
  const leaving = before.filter(id => !after.includes(id))
  // Only those who join are checked. Checking the whole list would let one collaborator who has
  // since lost the right block any change to the others.
  checkColleagues(call, joining, 'customer_use')
  updateCustomer(call, customer.id, { cooperation_user_ids: after })
  tellCollaborators(call, customer, joining)
  const names = (ids: number[]) => ids.map(namesOf(db, company.id)).join('、')
  // Joining and leaving get a log line each, and saving an unchanged list gets none.
  if (joining.length) logOperation(call, 'customer', customer, `添加了协作人：${names(joining)}`)
  if (leaving.length) logOperation(call, 'customer', customer, `移除了协作人：${names(leaving)}`)
}

/** What was paid back at the end of a contract, as it stands below its collections. */
const refundsOf = ({ refund_money, updated_at }: Contract) =>
  refund_money
    ? [{ money: -refund_money, return_time: updated_at.slice(0, 10), status: CollectionStatus.passed }]
    : []

export default (api: Api): void => {
  api.get('/manage/customer/mall/detail', 'customer_use', { id: read.id() }, ({ id }, call): CustomerDetail =>
    customerReplies(call, ledgerOf(call.db, call.company.id)).detail(permittedCustomer(call, id)),
  )

  // Only a new customer takes tags with his form.
  const saveFields = { ...formFields, id: read.id().optional(), tag: read.ids() }
  api.post('/manage/customer/mall/addOrUpdate', 'customer_use', saveFields, ({ id, tag, ...form }, call) => {
    // The id chooses between the two ways: with one the customer must be open to changes by the
    // caller, without one a new customer is made.
    const before = id ? changeableCustomer(call, id) : undefined
    checkForm(call, form, before)
    if (!before) {
      // The tags are looked up before the customer is created, so an unknown tag leaves no
      // half-made customer behind.
      const tag_ids = chosenTags(call, tag).map(({ id }) => id)
      return { id: createCustomer(call, { ...form, company_id: call.company.id, tag_ids }).id }
    }
    // The id and the tags were split off from the form above, so an edit leaves the stored tags as
    // they are.
    updateCustomer(call, before.id, form)
    logOperation(call, 'customer', before, '修改了客户信息')
    return { id: before.id }
  })

  // Doubles are looked for among all customers of the company, so nothing but their names is told.
  api.post(
    '/manage/customer/mall/checkName',
    'customer_use',
    { name: read.text(50) },
    (input, { db, company }) =>
      customers(db)
        .list({ company_id: company.id }, ({ name }) => input.name !== '' && matches(input.name, name))
        .map(({ name }) => ({ name })),
  )

  api.post('/manage/customer/mall/updateTop', 'customer_use', { id: read.id() }, ({ id }, call) => {
    const { db, user, now } = call
    // Seeing the customer is enough to pin him, since a pin concerns nobody but the user who sets
    // it. No log line is written for it.
    const customer = permittedCustomer(call, id)
    // The pins of all users lie together on the customer, so those of the others are carried over
    // and just the caller's own is turned over.
    const others = customer.pins.filter(({ user_id }) => user_id !== user.id)
    const mine = pinnedAt(customer, user.id) ? [] : [{ user_id: user.id, at: now.getTime() }]
    customers(db).update(id, { pins: [...others, ...mine] })
  })

  api.post(
    '/manage/customer/mall/addTag',
    'customer_use',
    { ...ofCustomer, add_tag_ids: read.ids() },
    (input, call) => {
      const customer = changeableCustomer(call, input.customer_id)
      const names = chosenTags(call, input.add_tag_ids).map(({ name }) => name)
      // Replaces the whole set, and an empty list clears it. The names were looked up first, so a
      // tag that doesn't exist stops the call before this write.
      updateCustomer(call, customer.id, { tag_ids: input.add_tag_ids })
      logOperation(
        call,
        'customer',
        customer,
        names.length ? `将标签改为：${names.join('、')}` : '清空了标签',
      )
    },
  )

  api.post(
    '/manage/customer/cooperation/getList',
    'customer_use',
    ofCustomer,
    ({ customer_id }, call): Collaborator[] =>
      permittedCustomer(call, customer_id).cooperation_user_ids.map(user_id => {
        // A collaborator who is no longer found as a member keeps his row with an empty name, so
        // the list has as many rows as the customer has collaborators.
        const member = memberOf(call.db, call.company.id, user_id)
        return { user_id, user_name: member?.name ?? '', user_avatar: call.link(member?.picture ?? '') }
      }),
  )

  api.post(
    '/manage/customer/cooperation/add',
    'customer_use',
    { ...ofCustomer, user_ids: read.ids() },
    (input, call) => setCollaborators(call, changeableCustomer(call, input.customer_id), input.user_ids),
  )

  api.get(
    '/manage/customer/mall/getContractReceivablesList',
    'customer_use',
    ofCustomer,
    (input, call): CustomerReceivables => {
      const { id } = permittedCustomer(call, input.customer_id)
      const ledger = ledgerOf(call.db, call.company.id)
      const concluded = ledger.contractsOf(id).filter(isConcluded)
      // The list passes through shownContracts for the caller, while the count and the sums below
      // take all concluded contracts, so the two needn't add up to the same. Under a contract its
      // collections run from the oldest on, and a refund follows last as a negative amount.
      const list = sorted(shownContracts(call, concluded), ({ updated_at }) => updated_at).map(contract => ({
        ...contractRecord(call, contract, ledger.ofContract(contract)),
        receivables_list: [
          ...sorted(ledger.collectionsOf(contract), ({ return_time }) => return_time, 'asc'),
          ...refundsOf(contract),
        ].map(({ money, return_time, status }) => ({ money: fromCents(money), return_time, status })),
      }))
      const { money, collected, waived, owed } = ledger.ofContracts(concluded)
      return {
        list: { list },
        customer_info: {
          contract_count: concluded.length,
          contract_money: fromCents(money),
          receivables: fromCents(collected),
          reduction_money: fromCents(waived),
          un_receivables: fromCents(owed),
        },
      }
    },
  )
}

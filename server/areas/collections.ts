/*
 * Lists, shows and saves the payments received on contracts. The list goes through `listed`, which
 * settles what the caller may see, and only then narrows by status, so tab counts and rows come
 * from the same set. Saving checks the contract, the date and the balance before its first write,
 * then corrects or creates the collection, and finally books it at once or leaves it waiting for
 * approval, depending on the company's switch.
 */
import type { CollectionCounts, CollectionList, CollectionRecord } from '../../src/store/records/contracts'
import { CollectionStatus } from '../../src/utils/contract-codes'
import { fromCents } from '../../src/utils/money'
import { ApprovalKind } from '../../src/utils/approval-codes'
import { refuse, type Api, type Call } from '../frame/api'
import { direction, mapPage, matches, paged, paging, sorted, type Orders } from '../frame/pages'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { sum } from '../model/amounts'
import { checkEnabled } from '../model/approval-runs'
import { templateOf, withdrawOpenRun } from '../model/approvals'
import { checkCovered, contractBalance, ledgerOf } from '../model/balances'
import {
  bookCollection,
  collections,
  correctCollection,
  createCollection,
  payTypeIds,
  type Payment,
} from '../model/collections'
import { collectionRecord } from '../model/contract-replies'
import { isInForce } from '../model/contracts'
import {
  changeableCollection,
  dataType,
  peopleInScope,
  permittedCollection,
  permittedContract,
} from '../model/customer-access'
import { switchesOf } from '../model/customer-settings'
import { customers } from '../model/customers'
import { checkNotAhead } from '../model/periods'

/** The contract's page shows its collections too. */
const mayRead = ['money_back_use', 'contract_use'] as const

const orders = {
  updated_at: payment => payment.updated_at,
  created_at: payment => payment.created_at,
} satisfies Orders<Payment>

const listFields = {
  ...paging,
  data_type: dataType,
  status: read.oneOf(Object.values(CollectionStatus)).optional(),
  contract_id: read.id().optional(),
  customer_id: read.id().optional(),
  /** The customer's. */
  name: read.text(100),
  order_field: read.entryOf(orders).or(orders.updated_at),
  order_type: direction,
}

/**
 * `return_time` is cut to the minute and loses a midnight: 2024-03-06 00:00 is kept as 2024-03-06,
 * while 2024-03-06 10:30 stays whole.
 */
const saveFields = {
  id: read.id().optional(),
  contract_id: read.id().required('请关联合同'),
  money: read.money({ min: 0.01 }).called('收款金额').required('请填写回款金额'),
  type: read.oneOf(payTypeIds).required('请选择付款方式'),
  // A day that was picked has no time.
  return_time: read
    .dateTime()
    .required('请选择付款时间')
    .map(time => time.slice(0, 16).replace(' 00:00', '')),
  file_path: read.storedPaths(9),
  remark: read.text(200).called('备注'),
}

/** What the list's tabs divide: all collections of one contract, or else those that the people in scope recorded. */
function listed(query: read.Input<typeof listFields>, call: Call): Payment[] {
  const { contract_id, customer_id } = query
  const company_id = call.company.id
  // Called for its refusal alone. With a contract given, the filter below no longer asks who
  // recorded a payment, so this check is what guards the wider view.
  if (contract_id) permittedContract(call, contract_id)
  const scope = peopleInScope(call, 'contract_data', query.data_type)
  const named = new Set(
    customers(call.db)
      .list({ company_id }, ({ name }) => matches(query.name, name))
      .map(({ id }) => id),
  )
  // A `customer_id` alone does not lift the scope: the payment must still have been recorded by
  // someone in it. Only a `contract_id` does that. The name filter holds in both cases.
  return collections(call.db).list(
    { company_id, contract_id, customer_id },
    payment => (contract_id !== undefined || scope.has(payment.creator_id)) && named.has(payment.customer_id),
  )
}

function countsOf(payments: Payment[]): CollectionCounts {
  const count = (wanted: number) => payments.filter(({ status }) => status === wanted).length
  return {
    customer_sp_yes: count(CollectionStatus.passed),
    customer_sp_ing: count(CollectionStatus.inApproval),
    customer_sp_no: count(CollectionStatus.refused),
    customer_sp_revoke: count(CollectionStatus.revoked),
  }
}

export default (api: Api): void => {
  api.get('/manage/receivables/mall/getList', mayRead, listFields, (query, call): CollectionList => {
    // Kept apart from `found` because the tabs must go on showing their own numbers while one of
    // them is chosen.
    const all = listed(query, call)
    const found = all.filter(({ status }) => !query.status || status === query.status)
    const ledger = ledgerOf(call.db, call.company.id)
    const page = paged(sorted(found, query.order_field, query.order_type), query)
    // The counts ignore the chosen status, but `money` follows it and covers the whole result, not
    // just the page: on page 2 of the passed tab it is still the sum of the passed payments.
    return {
      ...mapPage(page, payment => collectionRecord(call, payment, ledger)),
      stat_list: { ...countsOf(all), money: fromCents(sum(found.map(({ money }) => money))) },
      stat_day_list: countsOf(all.filter(({ created_at }) => created_at.startsWith(day(call.now)))),
    }
  })

  api.get('/manage/receivables/mall/detail', mayRead, { id: read.id() }, ({ id }, call): CollectionRecord =>
    collectionRecord(call, permittedCollection(call, id), ledgerOf(call.db, call.company.id)),
  )

  api.post(
    '/manage/receivables/mall/addOrUpdate',
    'money_back_use',
    saveFields,
    ({ id, file_path: file_paths, ...paid }, call) => {
      const { db, now, company } = call
      // Stays undefined for a new collection; further down this decides between correcting and
      // creating.
      const before = id ? changeableCollection(call, id) : undefined
      const contract = permittedContract(call, paid.contract_id)
      if (!isInForce(contract)) throw refuse('只有生效中的合同可以添加收款')
      checkNotAhead(paid.return_time, call.now, '付款时间')
      // The id leaves the collection's own old amount out of the balance. On a contract of 1000.10
      // with 1000 waiting, correcting that same collection to 1000.10 is accepted, while a new one
      // of 0.11 is refused.
      checkCovered(contractBalance(db, contract, id), paid.money, '收款金额')

      // The customer is taken from the contract and not from the request, so the two can't
      // disagree.
      const fields = {
        ...paid,
        company_id: company.id,
        customer_id: contract.customer_id,
        file_paths,
      }
      // An open run was started for the old figures, so it is withdrawn before they are replaced.
      if (before) {
        withdrawOpenRun(db, now, ApprovalKind.collection, before.id)
        correctCollection(call, before, fields)
      }
      const saved = before ?? createCollection(call, fields)
      // Needed in both modes, since the reply names the template in `flow_id` even when the
      // collection is booked at once.
      const template = templateOf(db, company.id, ApprovalKind.collection)!
      // One whose run can't start would wait for ever, and hold back its part of what is owed.
      if (switchesOf(db, company.id).collections) checkEnabled(template)
      else bookCollection(call, saved.id)
      return { id: saved.id, number: saved.number, flow_id: template.id }
    },
  )
}

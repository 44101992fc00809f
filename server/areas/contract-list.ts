/*
 * Answers the contract list and the counts on its tabs. Both start from `listed`, which keeps the
 * company's contracts within the caller's scope, and both use the tests in `tabs`, so a tab's
 * number agrees with the rows it opens. The list also applies the filters that `matching` builds
 * from the query, sorts, cuts a page and adds totals. What is collected and owed comes from one
 * ledger per request, shared by sorting, rows and totals.
 */
import type { ContractList, ContractTab } from '../../src/store/records/contracts'
import { ContractStatus } from '../../src/utils/contract-codes'
import { fromCents } from '../../src/utils/money'
import type { Api, Call } from '../frame/api'
import { direction, mapPage, matches, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { isBetween } from '../model/amounts'
import { ledgerOf, type Ledger } from '../model/balances'
import { contractRecord } from '../model/contract-replies'
import { communityOf, contracts, isConcluded, isInForce, stages, type Contract } from '../model/contracts'
import { dataType, isContractOf, peopleInScope } from '../model/customer-access'
import { customers, isServedBy, type Customer } from '../model/customers'
import { inPeriod, periodFields } from '../model/periods'

const { draft, inApproval, refused, revoked } = ContractStatus

type Test = (contract: Contract) => boolean
/**
 * The ids are what the list accepts as `status`; they are groups and not contract statuses. A
 * terminated contract is still in the first group, though nothing more can be collected on it.
 */
const tabs: { id: number; name: string; holds: Test }[] = [
  { id: 1, name: '生效', holds: isConcluded },
  { id: 2, name: '审批中', holds: ({ status }) => status === inApproval },
  { id: 3, name: '无效', holds: ({ status }) => status === refused || status === revoked },
  { id: 4, name: '草稿', holds: ({ status }) => status === draft },
]
/** The picker of the collection form asks with 5 for what can be collected on. */
const groups: Record<number, Test> = {
  ...Object.fromEntries(tabs.map(({ id, holds }) => [id, holds])),
  5: isInForce,
}

type Order = (contract: Contract, ledger: Ledger) => string | number
/**
 * The ledger is passed in because what is owed is not a field of the contract but is worked out
 * from its payments.
 */
const orders = {
  updated_at: ({ updated_at }) => updated_at,
  contract_money: ({ money }) => money,
  unreceivables: (contract, ledger) => ledger.ofContract(contract).owed,
} satisfies Record<string, Order>

/**
 * `status` and `order_field` are read as the functions behind the keys sent, so the code below
 * calls them instead of looking them up. An unknown key therefore never reaches it.
 */
const fields = {
  ...paging,
  data_type: dataType,
  status: read.entryOf(groups).optional(),
  /** The stage. */
  type: read.oneOf(stages).optional(),
  title: read.text(100),
  number: read.text(100),
  customer_id: read.id().optional(),
  garden_id: read.id().optional(),
  sign_id: read.id().optional(),
  sign_at: read.date().optional(),
  money_mini: read.money().optional(),
  money_max: read.money().optional(),
  cooperation_follow_user_id: read.ids(),
  updated_time_type: periodFields.time_type,
  updated_time_range: periodFields.time_range,
  order_field: read.entryOf<Order>(orders).or(orders.updated_at),
  order_type: direction,
}

/**
 * Builds the period test and the set of followers once, then returns the test that runs per
 * contract. A filter that was not sent lets everything through, and those that were sent must hold
 * together.
 */
function matching(query: read.Input<typeof fields>, { now }: Call) {
  const wasUpdated = inPeriod(
    { time_type: query.updated_time_type, time_range: query.updated_time_range },
    now,
  )
  const chosen = new Set(query.cooperation_follow_user_id)
  return (contract: Contract, customer: Customer) =>
    (query.status?.(contract) ?? true) &&
    (!query.type || contract.status === query.type) &&
    (!query.customer_id || customer.id === query.customer_id) &&
    (!query.garden_id || communityOf(contract) === query.garden_id) &&
    (!query.sign_id || contract.sign_id === query.sign_id) &&
    (!query.sign_at || contract.sign_at === query.sign_at) &&
    (!chosen.size || isServedBy(customer, chosen)) &&
    isBetween(contract.money, query.money_mini, query.money_max) &&
    wasUpdated(contract.updated_at) &&
    matches(query.number, contract.number) &&
    // The form gives a contract no title, so people search for it by what they know.
    matches(query.title, contract.title, contract.number, customer.name, customer.mobile)
}

/**
 * With no test given, as for the tab counts, only company and scope limit the result.
 */
function listed(call: Call, data_type?: number, test: ReturnType<typeof matching> = () => true): Contract[] {
  const company_id = call.company.id
  const scope = peopleInScope(call, 'contract_data', data_type)
  // Customers are mapped by id first, so that the scope and the filters can look at a contract's
  // customer without a search per contract.
  const clients = new Map(
    customers(call.db)
      .list({ company_id })
      .map(customer => [customer.id, customer]),
  )
  return contracts(call.db).list({ company_id }, contract => {
    // Relies on a contract's customer being among those of the same company; one that was missing
    // would break the tests that follow.
    const customer = clients.get(contract.customer_id)!
    return isContractOf(contract, customer, scope) && test(contract, customer)
  })
}

export default (api: Api): void => {
  api.get(
    '/manage/contract/mall/getList',
    ['contract_use', 'money_back_use'],
    fields,
    (query, call): ContractList => {
      const ledger = ledgerOf(call.db, call.company.id)
      // A customer's page asks for the user's own unless it was opened from the team's list, yet it counts them all.
      const found = listed(call, query.customer_id ? undefined : query.data_type, matching(query, call))
      const page = paged(
        sorted(found, contract => query.order_field(contract, ledger), query.order_type),
        query,
      )
      // The totals cover everything found, not just the page, so turning pages does not change
      // them.
      const { money, collected } = ledger.ofContracts(found)
      return {
        ...mapPage(page, contract => contractRecord(call, contract, ledger.ofContract(contract))),
        money: fromCents(money),
        receivables: fromCents(collected),
      }
    },
  )

  api.get(
    '/manage/contract/mall/stat',
    'contract_use',
    { data_type: dataType },
    (query, call): { stat_list: ContractTab[] } => {
      const all = listed(call, query.data_type)
      // A subset of `all` by day of creation. A contract made today and already approved counts
      // today under the first tab, whatever day its status changed.
      const today = all.filter(({ created_at }) => created_at.startsWith(day(call.now)))
      return {
        stat_list: tabs.map(({ id, name, holds }) => ({
          id,
          name,
          num: all.filter(holds).length,
          day_num: today.filter(holds).length,
        })),
      }
    },
  )
}

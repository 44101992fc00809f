/*
 * Answers the call for the customer list. The query is turned into five tests, built once per
 * request, and a customer is listed when the search matches and each test passes. One ledger of
 * the company's contracts and money serves the tests, the sorting and the replies, so a row agrees
 * with the filter that let it in. The matches are sorted, pinned ones moved to the front, and only
 * then is the page cut and turned into replies.
 */
import type { PageData } from '../../src/store/records/common'
import type { CustomerRecord } from '../../src/store/records/customers'
import { SourceSubType } from '../../src/utils/clue-codes'
import type { Api, Call } from '../frame/api'
import { direction, mapPage, matches, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { isBetween } from '../model/amounts'
import { ledgerOf, type Ledger } from '../model/balances'
import { communityOf } from '../model/contracts'
import { dataType, peopleInScope } from '../model/customer-access'
import { customerReplies, pinnedAt } from '../model/customer-replies'
import { conditionTags, earnsTag } from '../model/customer-settings'
import { customers, isServedBy, type Customer } from '../model/customers'
import { sourceOfKind } from '../model/sources'

/**
 * The ledger is handed in because the money columns are not read from the customer but worked out
 * from contracts.
 */
type Order = (customer: Customer, ledger: Ledger) => string | number

/**
 * The keys are the names a request may send in `order_field`. Reading the field yields the
 * function itself, so a new sort order needs only an entry here.
 */
const orders = {
  updated_at: ({ updated_at }) => updated_at,
  contract_money: ({ id }, ledger) => ledger.ofCustomer(id).money,
  unreceivables: ({ id }, ledger) => ledger.ofCustomer(id).owed,
} satisfies Record<string, Order>

/**
 * Three outcomes matter: true, false and undefined for not asked. A plain truth test would confuse
 * the last two.
 */
const hasBought = read.entryOf({ 1: true, 2: false }).optional()
const contractCount = read.whole(0, 999_999_999).called('合同数量').optional()

const fields = {
  ...paging,
  data_type: dataType,
  search: read.text(100),
  address_id: read.id().optional(),
  /** The creator. */
  user_id: read.id().optional(),
  cooperation_follow_user_id: read.ids(),
  self: read.entryOf({ 1: 'follows', 2: 'collaborates' } as const).optional(),
  resign_uid: read.id().optional(),
  contract_num_mini: contractCount,
  contract_num_max: contractCount,
  // Despite their names these two bound the total of the contracts.
  receivables_money_mini: read.money().optional(),
  receivables_money_max: read.money().optional(),
  source_ids: read.ids(),
  tag_ids: read.ids(),
  condition_tag_ids: read.ids(),
  recommend_id: read.id().optional(),
  recommend_is_deal: hasBought,
  source_type_id: read.entryOf({ 1: SourceSubType.partner, 2: SourceSubType.referrer }).optional(),
  source_id: read.id().optional(),
  is_deal: hasBought,
  order_field: read.entryOf<Order>(orders).or(orders.updated_at),
  order_type: direction,
}
type Query = read.Input<typeof fields>
type Test = (customer: Customer) => boolean

function byPeople(query: Query, call: Call): Test {
  // A page of referrals always asks for the user's own, also when a manager opens a referrer or customer of his team.
  const isOfBringer = query.source_type_id || query.recommend_id
  // For a bringer's page the requested `data_type` is dropped, and the scope is worked out as if
  // none had been sent.
  const scope = peopleInScope(call, 'customer_data', isOfBringer ? undefined : query.data_type)
  // The chosen people narrow the scope and never replace it, as a customer has to pass both tests.
  // An empty choice filters nothing.
  const chosen = new Set(query.cooperation_follow_user_id)
  // The hand-over asks for what somebody who left follows himself.
  const person = query.resign_uid ?? call.user.id
  // `resign_uid` overrides both the person and the relation: with `resign_uid` 12 and `self` 2,
  // the list holds customers whose `follow_id` is 12, not those the user collaborates on.
  const relation = query.resign_uid ? 'follows' : query.self
  return customer =>
    isServedBy(customer, scope) &&
    (!chosen.size || isServedBy(customer, chosen)) &&
    (relation !== 'follows' || customer.follow_id === person) &&
    (relation !== 'collaborates' || customer.cooperation_user_ids.includes(person))
}

/** Customers whom one customer, referrer or partner has brought. */
function byBringer(query: Query, { db, company }: Call, ledger: Ledger): Test {
  // A `recommend_id` settles both the kind and the bringer, so `source_type_id` and `source_id`
  // count only without it.
  const kind = query.recommend_id ? SourceSubType.customer : query.source_type_id
  const bringer_id = query.recommend_id ?? query.source_id
  const source = kind && sourceOfKind(db, company.id, kind)
  // A partner's page lists the customers that were won, without asking for that.
  const bought = query.recommend_is_deal ?? query.is_deal ?? (kind === SourceSubType.partner || undefined)
  // An explicit answer wins, so a partner's page with `is_deal` 2 shows customers without a deal.
  // For other kinds `|| undefined` matters: a bare false from the comparison would hide the
  // customers who did buy, instead of leaving the filter off.
  return ({ id, source_type_id, source_id }) =>
    (!kind || (source_type_id === source?.id && source_id === bringer_id)) &&
    (bought === undefined || ledger.hasDeal(id) === bought)
}

function byTags(
  { source_ids, tag_ids, condition_tag_ids }: Query,
  { db, company }: Call,
  ledger: Ledger,
): Test {
  // The tags are fetched once for all customers and only from this company. If none of the
  // requested ids is found, nobody passes, because the test below looks at the length of the
  // request.
  const conditions = conditionTags(db).list({ company_id: company.id }, ({ id }) =>
    condition_tag_ids.includes(id),
  )
  // Within a list one hit is enough, while the three lists must all agree. With `tag_ids` [3, 5],
  // a customer with tag 5 passes that part.
  return customer =>
    (!source_ids.length || source_ids.includes(customer.source_type_id)) &&
    (!tag_ids.length || tag_ids.some(id => customer.tag_ids.includes(id))) &&
    (!condition_tag_ids.length || conditions.some(tag => earnsTag(tag, ledger.ofCustomer(customer.id).money)))
}

/**
 * Bounds the number of contracts and their total separately; a customer must satisfy both. A bound
 * that wasn't sent is handed on as undefined.
 */
const byContracts =
  (query: Query, _: Call, ledger: Ledger): Test =>
  ({ id }) =>
    isBetween(ledger.contractsOf(id).length, query.contract_num_mini, query.contract_num_max) &&
    isBetween(ledger.ofCustomer(id).money, query.receivables_money_mini, query.receivables_money_max)

/** Who lives in the community or has a contract for it. */
const byCommunity =
  ({ address_id }: Query, _: Call, ledger: Ledger): Test =>
  ({ id, community_id }) =>
    !address_id || [community_id, ...ledger.contractsOf(id).map(communityOf)].includes(address_id)

export default (api: Api): void => {
  api.get(
    '/manage/customer/mall/getList',
    'customer_use',
    fields,
    (query, call): PageData<CustomerRecord> => {
      const { db, company, user } = call
      const ledger = ledgerOf(db, company.id)
      // The outer call of each test does its lookups here, once; the inner functions then run for
      // each customer that matches the search.
      const tests = [byPeople, byBringer, byTags, byContracts, byCommunity].map(by => by(query, call, ledger))
      const found = customers(db).list(
        { company_id: company.id, creator_id: query.user_id },
        customer =>
          matches(query.search, customer.name, customer.mobile) && tests.every(test => test(customer)),
      )
      // The second sort is stable, so customers with the same `pinnedAt` value, such as those not
      // pinned, keep the requested order. Pins belong to the user, so colleagues can see different
      // orders.
      const pinnedFirst = sorted(
        found,
        customer => query.order_field(customer, ledger),
        query.order_type,
      ).sort((a, b) => pinnedAt(b, user.id) - pinnedAt(a, user.id))
      // Cutting the page before the sort would leave pinned customers on later pages.
      return mapPage(paged(pinnedFirst, query), customerReplies(call, ledger).row)
    },
  )
}

/*
 * Turns stored customers and their timelines into the objects that the app receives.
 * customerReplies reads the company's tags, reminders and referrals up front, then returns row for
 * lists and detail for a single customer, both built on head so that their shared fields agree.
 * Money and deals come from the ledger that the caller passes in. Since the lists are read when
 * customerReplies is called, a reply that must show a later change needs a fresh call.
 */
import type { CustomerDetail, CustomerEvent, CustomerRecord } from '../../src/store/records/customers'
import { SourceSubType } from '../../src/utils/clue-codes'
import { fromCents } from '../../src/utils/money'
import type { Call } from '../frame/api'
import type { Ledger } from './balances'
import { clues, clueTypeNames } from './clues'
import { mayChangeCustomer } from './customer-access'
import { EventKind, timelineOf, type TimelineEntry } from './customer-events'
import { conditionTags, customerTags, earnsTag, followTags } from './customer-settings'
import { customers, type Customer } from './customers'
import { groupedBy } from './lists'
import { namesOf } from './organisation'
import { remindedOf, ReminderType } from './reminders'
import { nameBehindSource, sourceOfKind } from './sources'

/** When the user pinned the customer, 0 for never. */
export const pinnedAt = ({ pins }: Customer, user_id: number): number =>
  pins.find(pin => pin.user_id === user_id)?.at ?? 0

/** Makes timeline entries into replies; a follow-up bears the name that its tag has today. */
export function eventReplies({ db, company, link }: Call): (entry: TimelineEntry) => CustomerEvent {
  // The name lookup is made once here, so one returned function can serve a whole timeline.
  const nameOf = namesOf(db, company.id)
  return ({
    id,
    kind,
    tag_id,
    title,
    content,
    file_paths,
    address,
    longitude,
    latitude,
    user_id,
    created_at,
  }) => ({
    id,
    type: kind,
    type_name: { name: followTags(db).get(tag_id)?.name ?? title },
    title,
    content,
    file_path: file_paths.map(link),
    address,
    longitude: longitude || '',
    latitude: latitude || '',
    user_name: nameOf(user_id),
    created_at,
  })
}

/** Makes customers into replies, reading what they have in common once. */
export function customerReplies(call: Call, ledger: Ledger) {
  const { db, company, user, now } = call
  const company_id = company.id
  const tags = customerTags(db).list({ company_id })
  const conditions = conditionTags(db).list({ company_id })
  const reminded = remindedOf(db, user.id, company_id, now, ReminderType.customer)
  const referral = sourceOfKind(db, company_id, SourceSubType.customer)
  // A source_id means a customer only under the referral source; elsewhere it may be a tag or a
  // partner, hence the filter by type. Grouping once spares head a query per customer, and without
  // a referral source all groups are empty.
  const referredBy = groupedBy(
    referral ? customers(db).list({ company_id, source_type_id: referral.id }) : [],
    ({ source_id }) => source_id,
  )

  // Tags come out in the company's order, not that of tag_ids, and ids without a tag drop out.
  // recommend_count counts the customers he referred, deal_count those among them with a deal:
  // three referred, one of whom has two deals, gives 3 and 1.
  function head({ id, name, mobile, wechat, tag_ids, clue_id }: Customer) {
    const clue = clues(db).get(clue_id)
    return {
      id,
      name,
      mobile,
      wechat,
      is_remind: Number(reminded.has(id)),
      tag_list: tags.filter(tag => tag_ids.includes(tag.id)).map(({ id, name }) => ({ id, name })),
      clue_name: clue?.name ?? '',
      typeName: clue && clueTypeNames[clue.type],
      repeat_add_num: clue?.repeat_add_num ?? 0,
      recommend_count: referredBy(id).length,
      deal_count: referredBy(id).filter(referred => ledger.hasDeal(referred.id)).length,
    }
  }

  // Gives a list of one entry, or an empty one for a bare timeline. It takes the first entry as
  // the latest, so it depends on the order in which timelineOf yields them.
  function latestNews(customer_id: number): CustomerRecord['dynamic_list'] {
    const [latest] = timelineOf(call, customer_id)
    if (!latest) return []
    // addCustomerCall files a call with a title and recordings but no content, so a fixed text
    // stands in.
    const content = latest.kind === EventKind.call ? '呼出电话' : latest.content
    return [{ type_name: followTags(db).get(latest.tag_id)?.name ?? latest.title, content }]
  }

  // Both ends of a condition tag count: with 100000 to 500000 cents, a total of 500000 earns it
  // and 500001 doesn't. Where ranges overlap, a customer carries several.
  const row = (customer: Customer): CustomerRecord => ({
    ...head(customer),
    condition_tag_list: conditions
      .filter(tag => earnsTag(tag, ledger.ofCustomer(customer.id).money))
      .map(({ name }) => ({ name })),
    data_list: customer.address ? [{ value: customer.address }] : [],
    dynamic_list: latestNews(customer.id),
    top_at: pinnedAt(customer, user.id),
    updated: customer.updated_at,
  })

  function detail(customer: Customer): CustomerDetail {
    const { id, remark, clue_id, source_type_id, source_id, follow_id, updated_at } = customer
    const nameOf = namesOf(db, company_id)
    // This is a customer's name only if the source is the referral one, which is why
    // recommend_name repeats it in that case and is otherwise empty.
    const source_name = nameBehindSource(db, source_type_id, source_id)
    return {
      ...head(customer),
      type: 1,
      status: 1,
      remark,
      clue_id,
      source_type_id,
      source_id,
      source_name,
      recommend_name: source_type_id === referral?.id ? source_name : '',
      user_name: nameOf(customer.creator_id),
      follow_id,
      follow_name: nameOf(follow_id),
      cooperation_list: customer.cooperation_user_ids.map(user_id => ({ user_name: nameOf(user_id) })),
      contract_count: ledger.contractsOf(id).length,
      receivables: fromCents(ledger.ofCustomer(id).collected),
      updated_at,
      can_edit: Number(mayChangeCustomer(call, customer)),
    }
  }

  return { row, detail }
}

/*
 * Serves the settings around customers: grouped tags, follow-up tags, condition tags, sources and
 * the approval switches. The lists name the customers behind each entry through `carriers`, which
 * collects the visible customers once per request. Ordinary tags are stored on the customer by id,
 * follow-up tags are found through customer events, and condition tags are earned from the
 * contract total at the moment of reading. Removing an ordinary tag therefore has to clean the
 * customers, while changed condition tags show at the next read.
 */
import type {
  ConditionTag,
  CustomerConfig,
  CustomerSource,
  CustomerTagGroup,
  FollowTag,
} from '../../src/store/records/customers'
import { SystemTagType } from '../../src/utils/clue-codes'
import { fromCents } from '../../src/utils/money'
import { ApprovalKind } from '../../src/utils/approval-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { templateOf } from '../model/approvals'
import { ledgerOf } from '../model/balances'
import { peopleInScope } from '../model/customer-access'
import { customerEvents } from '../model/customer-events'
import {
  approvalSwitches,
  conditionTags,
  customerTags,
  earnsTag,
  followTags,
  startCustomerSettings,
  switchesOf,
} from '../model/customer-settings'
import { customers, isServedBy, type Customer } from '../model/customers'
import { tagsOf } from '../model/system-tags'

const needs = { view: 'customer_use', change: 'customer_setting' } as const

/** Filters and forms read the tags too, so they name only the customers whom the user may see. */
function carriers(call: Call): (carries: (customer: Customer) => boolean) => { name: string }[] {
  // Scope and customers are settled once, and the returned function only filters that list for
  // each tag. Just the names are passed on, no other customer data.
  const scope = peopleInScope(call, 'customer_data')
  const seen = customers(call.db).list({ company_id: call.company.id }, customer =>
    isServedBy(customer, scope),
  )
  return carries => seen.filter(carries).map(({ name }) => ({ name }))
}

function declareCustomerTags(api: Api): void {
  api.get('/manage/customer/tag/getList', needs.view, {}, (_, call): CustomerTagGroup[] => {
    const those = carriers(call)
    // Groups and tags share one table: `pid` 0 marks a group, and any other value is the id of the
    // group a tag belongs to.
    const below = (pid: number) => customerTags(call.db).list({ company_id: call.company.id, pid })
    return below(0).map(group => {
      const son_list = below(group.id).map(({ id, name, pid }) => ({
        id,
        name,
        pid,
        customer_list: those(({ tag_ids }) => tag_ids.includes(id)),
      }))
      // `count` is the number of tags in the group, not of customers.
      return { id: group.id, name: group.name, count: son_list.length, son_list }
    })
  })

  simpleRecords(api, {
    rows: customerTags,
    title: '标签',
    needs,
    calls: { save: '/manage/customer/tag/addOrUpdate', remove: '/manage/customer/tag/delete' },
    // A tag stays in the group in which it was made.
    extras: { pid: read.id().or(0) },
    blank: (_, { pid }) => ({ pid }),
    // Rows are compared only within one `pid`, so a tag may match one in another group.
    mustDiffer: (tag, other) => tag.pid === other.pid,
    // A `pid` of 0 makes a group and needs no parent. Any other must name a group of this company,
    // whose own `pid` is 0; this keeps the tree at two levels, which is all the list above reads.
    check({ pid }, { db, company }) {
      if (pid && !customerTags(db).find({ id: pid, company_id: company.id, pid: 0 }))
        throw refuse('标签组不存在或已删除')
    },
    // A group has to be emptied first, otherwise its tags would keep a `pid` that leads nowhere
    // and vanish from the list. For a tag, the id is taken off all customers of the company, not
    // only those the user sees: [4, 9, 12] without 9 becomes [4, 12].
    beforeRemove({ id, company_id }, { db }) {
      if (customerTags(db).find({ company_id, pid: id })) throw refuse('请先删除该组下的标签')
      for (const customer of customers(db).list({ company_id }, ({ tag_ids }) => tag_ids.includes(id)))
        customers(db).update(customer.id, { tag_ids: customer.tag_ids.filter(other => other !== id) })
    },
  })
}

function declareFollowTags(api: Api): void {
  api.get('/manage/customer/followTag/getList', needs.view, {}, (_, call): FollowTag[] => {
    const company_id = call.company.id
    const those = carriers(call)
    return followTags(call.db)
      .list({ company_id })
      .map(({ id, name }) => {
        // A customer may have many events with the same tag. The set names him once and makes the
        // lookup for each customer quick.
        const followed = new Set(
          customerEvents(call.db)
            .list({ company_id, tag_id: id })
            .map(entry => entry.customer_id),
        )
        return { id, name, customer_list: those(customer => followed.has(customer.id)) }
      })
  })

  simpleRecords(api, {
    rows: followTags,
    title: '跟进标签',
    needs,
    calls: { save: '/manage/customer/followTag/addOrUpdate', remove: '/manage/customer/followTag/delete' },
    blank: () => ({}),
    // This runs while the row is still there, so a count of 1 means that it is the last one.
    beforeRemove({ company_id }, { db }) {
      // The follow-up form shows its text box only beside a tag.
      if (followTags(db).list({ company_id }).length === 1) throw refuse('至少保留一个跟进标签')
    },
  })
}

/**
 * The prices default to 0, so an entry sent without both is refused later as an empty range.
 */
const interval = read.record({
  id: read.id().optional(),
  name: read.text(30).called('标签名称').required('请输入标签名称'),
  begin_price: read.money().or(0),
  end_price: read.money().or(0),
})

function declareConditionTags(api: Api): void {
  // Stored prices are in cents and are converted for the reply, while `earnsTag` gets the tag as
  // stored. No customer holds a reference to these tags.
  api.get('/manage/customer/conditionTag/getList', needs.view, {}, (_, call): ConditionTag[] => {
    const ledger = ledgerOf(call.db, call.company.id)
    const those = carriers(call)
    return conditionTags(call.db)
      .list({ company_id: call.company.id })
      .map(tag => ({
        id: tag.id,
        name: tag.name,
        type: 1,
        begin_price: fromCents(tag.begin_price),
        end_price: fromCents(tag.end_price),
        customer_list: those(({ id }) => earnsTag(tag, ledger.ofCustomer(id).money)),
      }))
  })

  // The body is the whole new list.
  api.post(
    '/manage/customer/conditionTag/addOrUpdate',
    needs.change,
    { list: read.list(interval, 50).ifSent() },
    ({ list }, { db, company }) => {
      // A missing list is refused, but an empty one is a valid request and removes all condition
      // tags of the company.
      if (!list) throw refuse('请填写金额区间')
      const rows = conditionTags(db)
      // Rows whose id is absent from the list are dropped. This has to precede the inserts below,
      // since a freshly inserted row has an id that the list doesn't know.
      for (const { id } of rows.list({ company_id: company.id }))
        if (!list.some(tag => tag.id === id)) rows.remove(id)
      for (const { id, ...tag } of list) {
        // The start must lie below the end: 100 to 200 passes, 100 to 100 does not.
        if (tag.begin_price >= tag.end_price) throw refuse('金额区间不正确')
        // An id from the request is looked up among the company's own rows before the update; an
        // entry without id becomes a new row.
        if (id) rows.update(own(rows, id, company, '条件标签不存在或已删除').id, tag)
        else rows.insert({ ...tag, company_id: company.id })
      }
    },
  )
}

export default (api: Api): void => {
  // A new company gets its settings here, which the handlers for the switches then read.
  api.onNewCompany(({ db, company }) => startCustomerSettings(db, company.id))

  declareCustomerTags(api)
  declareFollowTags(api)
  declareConditionTags(api)

  // The count covers the customers in the user's scope, so two users may see different numbers for
  // the same source.
  api.get('/manage/customer/source/getList', needs.view, {}, (_, call): CustomerSource[] => {
    const those = carriers(call)
    return tagsOf(call.db, call.company.id, SystemTagType.source).map(({ id, name }) => {
      const user_name = those(({ source_type_id }) => source_type_id === id)
      return { name, count: user_name.length, user_name }
    })
  })

  // Open to any member, unlike the other reads here. The switches are sent as 0 or 1, and a
  // missing template as flow id 0.
  api.get('/manage/customer/config/detail', 'any member', {}, (_, { db, company }): CustomerConfig => {
    const { id, contracts, collections } = switchesOf(db, company.id)
    return {
      id,
      is_contract_approve: Number(contracts),
      is_receivables_approve: Number(collections),
      contract_approve_flow_id: templateOf(db, company.id, ApprovalKind.contract)?.id ?? 0,
      receivables_approve_flow_id: templateOf(db, company.id, ApprovalKind.collection)?.id ?? 0,
    }
  })

  // The call names a switch and no position: it is turned over.
  const option = read.entryOf({ 1: 'contracts', 2: 'collections' } as const)
  api.post('/manage/customer/config/addOrUpdate', needs.change, { option }, ({ option }, { db, company }) => {
    // Since the new position derives from the stored one, sending the same call twice restores the
    // first state.
    const switches = switchesOf(db, company.id)
    approvalSwitches(db).update(switches.id, { [option]: !switches[option] })
  })
}

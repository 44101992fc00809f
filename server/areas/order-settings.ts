/*
 * Lets a company read and change how the steps of its orders are handled. The list is filtered by
 * the side of the trade to which a setting belongs, and settingReply cuts a stored row down to the
 * values that its type uses. An update goes the other way: the fields are read in one common
 * shape, and the handler saves just those that suit the type.
 */
import type { PurchaseSetting } from '../../src/store/records/purchase'
import { OrderSide, receiptDays, ReviewType, SettingType } from '../../src/utils/purchase-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { orderSettings, saveSetting, type OrderSetting } from '../model/order-settings'
import { checkColleagues, staffOf } from '../model/organisation'

const { split, storeReview, businessReview, financeReview, shipping, logistics, autoReceipt } = SettingType
const { persons, skipped, regionStaff } = ReviewType

/** The ways in which each step can be done. */
const reviewTypes: Record<number, number[]> = {
  [storeReview]: [persons, skipped],
  [businessReview]: [persons, skipped, regionStaff],
  [financeReview]: [persons, skipped, regionStaff],
  [shipping]: [persons, regionStaff],
  [logistics]: [persons, regionStaff],
}

const sideOf = ({ type }: OrderSetting) =>
  type === split || type === storeReview ? OrderSide.buying : OrderSide.selling

// A company has one row of each type, so the id that is sent along isn't needed.
const updateFields = {
  type: read.oneOf(Object.values(SettingType)),
  value: read.record({
    review_type: read.oneOf([persons, skipped, regionStaff]).or(0),
    reviewer: read.ids(200),
    receipt_time: read.oneOf(receiptDays).or(0),
    split_type: read.oneOf([1, 2]).or(1),
  }),
}

/**
 * Has one reply shape for the split, one for the receipt time and one for the steps that people
 * review.
 */
function settingReply({ db, company }: Call, setting: OrderSetting): PurchaseSetting {
  const { id, review_type, receipt_time, split_type } = setting
  const type = setting.type as PurchaseSetting['type']
  if (type === split) return { id, type, value: { split_type } }
  if (type === autoReceipt) return { id, type, value: { receipt_time } }
  const staff = staffOf(db, company.id)
  // Keeps the stored order of the reviewers and drops ids that staffOf no longer returns, so the
  // ids and the names in the reply stay in step.
  const named = setting.reviewer.flatMap(id => staff.find(({ user_id }) => user_id === id) ?? [])
  const reviewer = named.map(({ user_id }) => user_id)
  return {
    id,
    type,
    value: { review_type, reviewer, reviewer_name: named.map(({ name }) => name), role: [], role_name: [] },
  }
}

export default (api: Api): void => {
  const listFields = { business_type: read.oneOf(Object.values(OrderSide)) }
  api.get('/manage/purchase/setting/getList', 'purchase_setting', listFields, ({ business_type }, call) =>
    orderSettings(call.db)
      .list({ company_id: call.company.id }, setting => sideOf(setting) === business_type)
      .map(setting => settingReply(call, setting)),
  )

  api.post('/manage/purchase/setting/update', 'purchase_setting', updateFields, ({ type, value }, call) => {
    const { db, company } = call
    const { review_type, receipt_time, split_type } = value
    // These two types have no entry in reviewTypes, so they must return before the lookup below,
    // which would fail on undefined.
    if (type === split) return saveSetting(db, company.id, type, { split_type })
    if (type === autoReceipt) return saveSetting(db, company.id, type, { receipt_time })
    // A review_type that was left out has become 0, which none of the lists holds, so it is
    // refused here.
    if (!reviewTypes[type]!.includes(review_type)) throw refuse('该环节不支持此审核方式')
    if (review_type === persons && !value.reviewer.length) throw refuse('请选择人员')
    // Reviewers sent along with another way of reviewing are dropped, so a step that is skipped is
    // saved with an empty list.
    const reviewer = review_type === persons ? value.reviewer : []
    checkColleagues(call, reviewer)
    saveSetting(db, company.id, type, { review_type, reviewer })
  })
}

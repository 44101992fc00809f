/*
 * Describes the review steps that each side of an order can configure, and converts between a
 * stored step rule and a list of reviewers. The tables supply the labels and the permitted review
 * types, while the last two functions are each other's counterpart: one splits the reviewers into
 * ids and names, the other joins them again.
 */
import { OrderSide, ReviewType, SettingType } from '@/utils/purchase-codes'
import type { StepRule } from '@/store/records/purchase'
import type { Named } from '@/store/records/common'

const { persons, roles, skipped, regionStaff } = ReviewType

export const reviewTypeNames: Record<number, string> = {
  [persons]: '指定人审核',
  [roles]: '指定角色审核',
  [skipped]: '无需审核(将跳过审核状态)',
  [regionStaff]: '区域跟单审核',
}

/**
 * Zero days means that nothing is confirmed automatically, so 0 gives the manual text and 7 gives
 * '7天自动确认'.
 */
export const receiptName = (days: number) => (days ? `${days}天自动确认` : '必须手动确认')

export interface OrderStep {
  type: 2 | 3 | 6 | 7 | 8
  label: string
  personsLabel: string
  /** The review types that can be chosen. */
  ways: number[]
}

/**
 * Only a review can be skipped; shipping and logistics are work that somebody has to do.
 */
const reviewWays = [persons, skipped, regionStaff]
const workWays = [persons, regionStaff]

export const stepsBySide: Record<number, OrderStep[]> = {
  [OrderSide.buying]: [
    {
      type: SettingType.storeReview,
      label: '采购下单审核',
      personsLabel: '审核人',
      ways: [persons, skipped],
    },
  ],
  [OrderSide.selling]: [
    { type: SettingType.businessReview, label: '采购单审核', personsLabel: '审核人', ways: reviewWays },
    { type: SettingType.financeReview, label: '是否需要二审', personsLabel: '二审审核人', ways: reviewWays },
    { type: SettingType.shipping, label: '物流发货审核', personsLabel: '物流发货人', ways: workWays },
    { type: SettingType.logistics, label: '物流填单审核', personsLabel: '物流填单人', ways: workWays },
  ],
}

/**
 * Ids and names go into parallel arrays, so both must keep the same order.
 */
export const stepRule = (review_type: number, reviewers: Named[] = []): StepRule => ({
  review_type,
  reviewer: reviewers.map(({ id }) => id),
  reviewer_name: reviewers.map(({ name }) => name),
  role: [],
  role_name: [],
})

/**
 * Pairs them by position; a missing name becomes an empty text, and a missing rule an empty list.
 */
export const reviewersOf = (rule?: StepRule): Named[] =>
  rule?.reviewer.map((id, place) => ({ id, name: rule.reviewer_name[place] ?? '' })) ?? []

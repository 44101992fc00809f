import { showToast } from '@/platform/feedback'
import type { IndicatorGroup, IndicatorHead, TargetIndicator, TargetRow } from '@/store/records/targets'
import { formatDate, twoDigits } from '@/utils/dates'
import { filterMoney, isDot, type Amount } from '@/utils/money'
import type { ApiReply } from '@/utils/request'

export const CONFIRMED_TEXT = '当前目标已确认,个人不允许调整'
const PAST_TEXT = '不能修改之前目标'

const isOpen = ({ status }: TargetIndicator) => Number(status) === 1

export const openIndicators = (groups: readonly IndicatorGroup[]): TargetIndicator[] =>
  groups.flatMap(({ list }) => list ?? []).filter(isOpen)

export const monthKey = (year: number, month: number): string => `${year}-${twoDigits(month)}`
export const thisMonth = (): string => formatDate(new Date(), 'yyyy-MM')
export const isPastMonth = (month: string): boolean => month < thisMonth()

/** Why a person can't change his own values; empty when he can. */
export function personalLock(month: string, hasIndicators: boolean, isConfirmed: boolean): string {
  if (!hasIndicators) return '签单数量、合同金额、回款金额的编辑权限已关闭'
  if (isPastMonth(month)) return PAST_TEXT
  return isConfirmed ? '当月目标已确定，若修改请联系店长' : ''
}

/** Why a team's month can't be confirmed; empty when it can. */
export function teamLock(month: string, isConfirmed: boolean): string {
  if (isConfirmed) return CONFIRMED_TEXT
  return isPastMonth(month) ? PAST_TEXT : ''
}

/** Counts are whole; any other value has two decimals when it is written with a point. */
export const shownValue = (value: Amount, isCount?: number): string =>
  filterMoney(value, !isCount && isDot(value))

/** A value as it is edited and sent. */
export const plainValue = (value: Amount, isCount?: number): string =>
  shownValue(value, isCount).replaceAll(',', '')

export const averageText = (value: Amount): string =>
  Number(value) >= 10_000 ? `${Math.round(Number(value) / 100) / 100}万` : filterMoney(value, false)

/** What tells indicators apart: their ids repeat between the groups. */
export const keyOf = ({ field, obj_id, type }: IndicatorHead): string => [field, obj_id || '', type].join()

/** Indicators may have been opened or closed since the rows were saved, so a row's place says nothing. */
export const rowFor = (indicator: IndicatorHead, saved: readonly TargetRow[] = []): TargetRow | undefined =>
  saved.find(row => keyOf(row) === keyOf(indicator))

/** A row whose value is the text of its field. */
export type TargetEntry = TargetRow & { target_total: string }

/** The values that a user has typed, by the keys of their indicators. */
export type TypedTotals = Record<string, string>

/** One entry for each open indicator: what was typed, else what is saved, else 0. */
export const entriesOf = (
  indicators: readonly IndicatorHead[],
  saved?: readonly TargetRow[],
  typed: TypedTotals = {},
): TargetEntry[] =>
  indicators.map(indicator => {
    const row = rowFor(indicator, saved)
    const total = plainValue(Number(row?.target_total), indicator.number_type)
    return { ...indicator, id: row?.id ?? indicator.id, target_total: typed[keyOf(indicator)] ?? total }
  })

/** The target calls tell their success by `msg` alone; any other message is shown. */
export function isAccepted(reply: ApiReply | null | undefined): boolean {
  if (reply?.msg === '成功') return true
  // The request layer has shown the message of a refusal.
  if (reply?.code === 0 && reply.msg) showToast(reply.msg)
  return false
}

export const savedText = (formerId: number | ''): string => (Number(formerId) ? '修改成功' : '新增成功')

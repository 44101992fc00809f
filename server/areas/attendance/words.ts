/*
 * Turns dates, lengths and attendance results into the Chinese phrases shown in replies and
 * reports. For slots and days the faults come first; without any, the text falls back to 正常 or
 * 未打卡. departmentNames returns a function, so the company's departments are loaded once for many
 * members.
 */
import { commuteTypeNames } from '../../../src/utils/attendance-codes'
import { weekdayName } from '../../../src/utils/dates'
import type { Call } from '../../frame/api'
import type { Slot, WorkDay } from '../../model/clock-days'
import { weekdayOf } from '../../model/clock-rules'
import { faultsInWords } from '../../model/clocking'
import { departments, named, type Member } from '../../model/organisation'

// The app shows attendance in the words that it gets.

export const monthInWords = (month: string): string => `${month.slice(0, 4)}年${Number(month.slice(5))}月`

/** "3月9日": the app reads the day back out of this. */
export const dateInWords = (date: string): string => `${Number(date.slice(5, 7))}月${Number(date.slice(8))}日`

export const weekdayInWords = (date: string): string => `周${weekdayName(weekdayOf(date))}`

/**
 * 125 minutes give 2小时5分钟, and 45 give 0小时45分钟.
 */
export const lengthInWords = (minutes: number): string => `${Math.floor(minutes / 60)}小时${minutes % 60}分钟`

export const slotInWords = ({ faults, commute }: Slot): string =>
  faultsInWords(faults) || (commute ? '正常' : '未打卡')

/**
 * With exactly one clocking missing, its type name is put before 缺卡; with two missing the plain
 * word stays. A day without faults reads 正常 once it is judged.
 */
export function dayInWords({ faults, isJudged, slots }: WorkDay): string {
  const missing = slots.filter(({ commute }) => !commute)
  const whichIsMissing = missing.length === 1 ? commuteTypeNames[missing[0]!.type] : ''
  return faultsInWords(faults).replace('缺卡', `${whichIsMissing}缺卡`) || (isJudged ? '正常' : '未打卡')
}

export function departmentNames({ db, company }: Call): (member: Member) => string {
  const all = departments(db).list({ company_id: company.id })
  return ({ department_ids }) =>
    named(all, department_ids)
      .map(({ name }) => name)
      .join('、')
}

import type { DayCount, TrendDay } from '../../src/store/records/common'
import type { Period } from '../frame/read'
import { day } from '../frame/time'
import { daysOf, within } from './periods'

/** One thing that counts towards a figure: whose it is, when it happened, and 1 or an amount in cents. */
export interface Entry {
  user_id: number
  /** A day, with or without a time. */
  at: string
  amount: number
}

/** Entries under the name by which the app shows their sum. */
export interface Figure {
  name: string
  entries: readonly Entry[]
  isMoney?: boolean
}

export const dayOf = ({ at }: Entry): string => at.slice(0, 10)

export const ofPeople = <T extends Entry>(entries: readonly T[], people: ReadonlySet<number>): T[] =>
  entries.filter(({ user_id }) => people.has(user_id))

export const during = <T extends Entry>(entries: readonly T[], period?: Period): T[] =>
  entries.filter(({ at }) => within(at, period))

export const totalOf = (entries: readonly Entry[]): number =>
  entries.reduce((total, { amount }) => total + amount, 0)

export function totalsBy<T extends Entry, K>(entries: readonly T[], keyOf: (entry: T) => K): Map<K, number> {
  const totals = new Map<K, number>()
  for (const entry of entries) {
    const key = keyOf(entry)
    totals.set(key, (totals.get(key) ?? 0) + entry.amount)
  }
  return totals
}

/** A sum as replies carry it: money in yuan. */
export const replyNumber = (amount: number, { isMoney }: Pick<Figure, 'isMoney'>): number =>
  isMoney ? amount / 100 : amount

/** The sum of a figure, and how much of it came on one day. */
export function dayCount(figure: Figure, date: string): DayCount {
  const { name, entries } = figure
  return {
    name,
    num: replyNumber(totalOf(entries), figure),
    day_num: replyNumber(totalOf(during(entries, [date, date])), figure),
  }
}

export const todayCounts = (figures: readonly Figure[], now: Date): DayCount[] =>
  figures.map(figure => dayCount(figure, day(now)))

/** Every figure on every day of the period, so that the lines of a chart stay in step. */
export function trendOf(figures: readonly Figure[], period: Period): TrendDay[] {
  const lines = figures.map(figure => ({ figure, totals: totalsBy(figure.entries, dayOf) }))
  return daysOf(period).map(stat_date => ({
    stat_date,
    data: lines.map(({ figure, totals }) => ({
      name: figure.name,
      num: replyNumber(totals.get(stat_date) ?? 0, figure),
    })),
  }))
}

export const largestFirst = <K>(totals: ReadonlyMap<K, number>): [K, number][] =>
  [...totals].sort(([, a], [, b]) => b - a)

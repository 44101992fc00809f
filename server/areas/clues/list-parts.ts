import * as read from '../../frame/read'
import { periodOf, within } from '../../model/periods'

// What the lists of leads, sweeps, partners and tags have in common.

/** A period of the chooser or two days; a range that ends before it starts holds nothing. */
export const periodFields = { time_type: read.whole(0, 12).or(0), time_range: read.list(read.date(), 2) }

export function inPeriod({ time_type, time_range }: read.Input<typeof periodFields>, now: Date) {
  const [from, to] = time_range
  const period = from && to ? ([from, to] as [string, string]) : periodOf(time_type, '', now)
  return (time: string): boolean => within(time, period)
}

/** Whether one of the values is wanted; when nothing is named, everything is. */
export const anyWanted = <T>(wanted: readonly T[], ...values: T[]): boolean =>
  !wanted.length || values.some(value => wanted.includes(value))

/** The rows that the user has pinned, then the others, each in the order that they had. */
export function pinnedFirst<T extends { top_user_ids: number[] }>(rows: T[], user_id: number): T[] {
  const isPinned = (row: T) => Number(row.top_user_ids.includes(user_id))
  return rows.toSorted((a, b) => isPinned(b) - isPinned(a))
}

/** 1 pins a record and 2 takes the pin away. */
export const pinField = read.oneOf([1, 2]).map(code => code === 1)

export function withPin(user_ids: number[], user_id: number, pinned: boolean): number[] {
  const others = user_ids.filter(id => id !== user_id)
  return pinned ? [...others, user_id] : others
}

const NAMES_SHOWN = 5

/** The first names of some records, as the line under a tag shows them. */
export const someNames = (rows: readonly { name: string }[]): string =>
  rows
    .slice(0, NAMES_SHOWN)
    .map(({ name }) => name)
    .join('、') + (rows.length > NAMES_SHOWN ? '等' : '')

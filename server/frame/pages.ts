import type { PageData } from '../../src/store/records/common'
import * as read from './read'

/** The fields of a list that comes in pages. */
export const paging = { page: read.whole(1, 100_000).or(1), size: read.whole(1, 100_000).or(10) }

/** One page of the rows, with what lists tell about the others. */
export function paged<T>(rows: readonly T[], { page, size }: read.Input<typeof paging>): PageData<T> {
  return {
    list: rows.slice((page - 1) * size, page * size),
    total: rows.length,
    page,
    size,
    page_count: Math.ceil(rows.length / size),
  }
}

/** Makes of a page's rows what the reply carries, and only of those. */
export const mapPage = <T, R>(page: PageData<T>, make: (row: T) => R): PageData<R> => ({
  ...page,
  list: page.list.map(make),
})

/** The direction of an order; the largest or latest stands first when none is sent. */
export const direction = read
  .entryOf({ asc: 'asc', ASC: 'asc', desc: 'desc', DESC: 'desc' } as const)
  .or('desc')

/** What a list can be ordered by, under the names or codes that the app sends: see `read.entryOf`. */
export type Orders<T> = Record<string | number, (row: T) => string | number>

/** The rows in the order of a key; equal ones go by their ids, so that pages neither repeat nor skip a row. */
export function sorted<T extends { id: number }>(
  rows: readonly T[],
  keyOf: (row: T) => string | number,
  direction: 'asc' | 'desc' = 'desc',
): T[] {
  const sign = direction === 'asc' ? 1 : -1
  return rows
    .map(row => ({ row, key: keyOf(row) }))
    .sort((a, b) => sign * (Number(a.key > b.key) - Number(a.key < b.key) || a.row.id - b.row.id))
    .map(({ row }) => row)
}

export const latestFirst = <T extends { id: number; created_at: string }>(rows: readonly T[]): T[] =>
  sorted(rows, ({ created_at }) => created_at)

/** Whether one of the texts holds what was searched for, whatever its case and blanks. */
export function matches(search: string | undefined, ...texts: string[]): boolean {
  const plain = (text = '') => text.replace(/\s/g, '').toLowerCase()
  const wanted = plain(search)
  return !wanted || texts.some(text => plain(text).includes(wanted))
}

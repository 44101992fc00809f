import type { PageData } from '../../src/store/records/common'
import { num, type Params } from './params'

/** One page of the rows, with what lists tell about the others. */
export function paged<T>(rows: readonly T[], { page, size }: Params): PageData<T> {
  const perPage = Math.max(1, num(size) || 10)
  const number = Math.max(1, num(page) || 1)
  return {
    list: rows.slice((number - 1) * perPage, number * perPage),
    total: rows.length,
    page: number,
    size: perPage,
    page_count: Math.ceil(rows.length / perPage),
  }
}

/** Makes of a page's rows what the reply carries, and only of those. */
export const mapPage = <T, R>(page: PageData<T>, make: (row: T) => R): PageData<R> => ({
  ...page,
  list: page.list.map(make),
})

/** Whether one of the texts holds what was searched for, whatever its case and blanks. */
export function matches(search: unknown, ...texts: string[]): boolean {
  const plain = (value: unknown) =>
    String(value ?? '')
      .replace(/\s/g, '')
      .toLowerCase()
  return texts.some(text => plain(text).includes(plain(search)))
}

import type { Named } from '../../src/store/records/common'

function groupsByKey<T, K>(rows: readonly T[], keyOf: (row: T) => K): Map<K, [T, ...T[]]> {
  const groups = new Map<K, [T, ...T[]]>()
  for (const row of rows) {
    const group = groups.get(keyOf(row))
    if (group) group.push(row)
    else groups.set(keyOf(row), [row])
  }
  return groups
}

/** The rows that share a key, in the order in which each key first occurs. */
export const groupsOf = <T>(rows: readonly T[], keyOf: (row: T) => number | string): [T, ...T[]][] => [
  ...groupsByKey(rows, keyOf).values(),
]

/** Sorts rows by an id of theirs once, and answers with the way to look up those of one id. */
export function groupedBy<T>(rows: readonly T[], idOf: (row: T) => number): (id: number) => T[] {
  const groups = groupsByKey(rows, idOf)
  return id => groups.get(id) ?? []
}

/** Whether one of the values is wanted; when nothing is named, everything is. */
export const anyWanted = <T>(wanted: readonly T[], ...values: T[]): boolean =>
  !wanted.length || values.some(value => wanted.includes(value))

const NAMES_SHOWN = 5

/** The first names of some records, as the line under a tag shows them. */
export const someNames = (rows: readonly { name: string }[]): string =>
  rows
    .slice(0, NAMES_SHOWN)
    .map(({ name }) => name)
    .join('、') + (rows.length > NAMES_SHOWN ? '等' : '')

export const hasRepeats = (texts: readonly string[]): boolean => new Set(texts).size < texts.length

export const namesById = (list: readonly Named[]): Record<number, string> =>
  Object.fromEntries(list.map(({ id, name }) => [id, name]))

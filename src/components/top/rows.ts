export interface TopRow {
  sort: number
  name: string
  count: number | string
  avatar?: string
  value?: number | string
  unit?: string
}

export interface RankHeadColumn {
  title: string
  /** The column's share of the width: "24%". */
  width: string
  align?: 'left' | 'center' | 'right'
  /** Only a sortable column has one: 0 unsorted, 1 largest first, 2 smallest first. */
  status?: 0 | 1 | 2
  hide?: boolean
}

/** A place, a person with his picture, or a text. */
export interface RankCell {
  sort?: number
  name?: string
  showAvatar?: boolean
  avatar?: string
  num?: number | string
}

/** Rows without a name are left out, and their places are given to nobody. */
export const toTopRows = <T>(list: readonly T[] = [], rowOf: (entry: T) => Omit<TopRow, 'sort'>): TopRow[] =>
  list.map((entry, index) => ({ sort: index + 1, ...rowOf(entry) })).filter(row => row.name)

/** Taps on a head put the largest first and the smallest first, in turn. */
export const nextSortStatus = (status: RankHeadColumn['status']): 1 | 2 => (status === 1 ? 2 : 1)

/** Equal rows keep their order. */
export function inSortOrder<Row>(
  rows: readonly Row[],
  status: RankHeadColumn['status'],
  sizeOf: (row: Row) => number,
): Row[] {
  const sign = status === 1 ? -1 : 1
  return [...rows].sort((a, b) => sign * (sizeOf(a) - sizeOf(b)))
}

/** The columns after a tap on a sortable head. */
export const sortedBy = <Column extends RankHeadColumn>(
  columns: readonly Column[],
  tapped: number,
): Column[] =>
  columns.map((column, index) => {
    if (column.status === undefined) return column
    return { ...column, status: index === tapped ? nextSortStatus(column.status) : 0 }
  })

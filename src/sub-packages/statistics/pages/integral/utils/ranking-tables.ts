/*
 * Describes the columns of the points rankings and turns rows into the cells of a table. A column
 * knows how to make its cell, and a sortable one also how to measure a row. cellsOf applies the
 * columns to the rows in their present order, while afterSortTap returns a table with new column
 * states and reordered rows, which goes through cellsOf again.
 */
import { inSortOrder, sortedBy, type RankCell, type RankHeadColumn } from '@/components/top/rows'
import type { ChampionRow, TaskRankingRow } from '@/store/records/tasks'
import { filterMoney } from '@/utils/money'

export type PointsRow = (ChampionRow & Partial<TaskRankingRow>) | TaskRankingRow

interface PointsColumn extends RankHeadColumn {
  cellOf(row: PointsRow, place: number): RankCell
  /** What a sortable column orders its rows by. */
  sizeOf?(row: PointsRow): number
}

export interface PointsTable {
  columns: PointsColumn[]
  rows: readonly PointsRow[]
}

/** What the staff ranking can show beside the names. */
export const Indicator = { points: 1, rate: 2, count: 3, rankChange: 4 } as const

/**
 * parseFloat reads "50%" as 50 and gives NaN for an empty text, which stands for no figure.
 */
const rateOf = ({ complete_ratio }: PointsRow) => parseFloat(String(complete_ratio))
const changeOf = ({ ranking }: PointsRow) => parseFloat(String(ranking))
/** A row without a figure counts as less than every figure. */
const orLeast = (size: number) => (Number.isNaN(size) ? Number.MIN_SAFE_INTEGER : size)

function changeText(row: PointsRow) {
  const change = changeOf(row)
  // Text without a leading number, such as "无比对", is shown as it came. Otherwise -2 becomes
  // "下降2名", 3 becomes "上升3名" and 0 "不变".
  if (Number.isNaN(change)) return row.ranking
  return change ? `${change > 0 ? '上升' : '下降'}${Math.abs(change)}名` : '不变'
}

const place = (width: string): PointsColumn => ({ title: 'TOP', width, cellOf: (_, sort) => ({ sort }) })

function text(
  title: string,
  width: string,
  textOf: (row: PointsRow) => RankCell['num'],
  align?: RankHeadColumn['align'],
): PointsColumn {
  return { title, width, align, cellOf: row => ({ num: textOf(row) }) }
}

const sortable = (column: PointsColumn, sizeOf: (row: PointsRow) => number): PointsColumn => ({
  ...column,
  align: 'right',
  status: 0,
  // NaN can't be ordered, so it is replaced here, for sorting only; the cell still shows its own
  // text.
  sizeOf: row => orLeast(sizeOf(row)),
})

const points = sortable(
  text('积分', '20%', row => row.integral),
  row => Number(row.integral),
)
const count = sortable(
  text('次数', '20%', row => row.num),
  row => Number(row.num),
)
const rate = sortable(
  text('完成率', '27%', row => (Number.isNaN(rateOf(row)) ? '' : `${filterMoney(rateOf(row))}%`)),
  rateOf,
)
const rankChange = sortable(text('积分排名对比', '36%', changeText), changeOf)

export const taskColumns = [
  place('13%'),
  text('任务名称', '32%', row => row.setting?.name),
  points,
  count,
  rate,
]

export function staffColumns(indicators: readonly number[]): PointsColumn[] {
  // An indicator that isn't chosen adds no column, so the positions of later columns shift. The
  // order is fixed below, whatever the order of the indicators.
  const chosen = (indicator: number, column: PointsColumn) => (indicators.includes(indicator) ? [column] : [])
  return [
    place('13%'),
    text('姓名', '24%', row => row.user?.name),
    ...chosen(Indicator.points, points),
    ...chosen(Indicator.count, count),
    ...chosen(Indicator.rate, rate),
    ...chosen(Indicator.rankChange, rankChange),
  ]
}

export const championColumns = [
  text('任务名称', '33%', row => row.setting?.name),
  text('冠军', '33%', row => row.user?.name, 'center'),
  text('积分', '33%', row => filterMoney(row.integral, false), 'right'),
]

export const oneTaskColumns = [
  place('33%'),
  text('排名', '33%', row => row.user?.name),
  text('积分', '22%', row => row.integral, 'right'),
]

export const hasRates = (table?: PointsTable): boolean =>
  !!table?.columns.some(({ title }) => title === rate.title)

/**
 * Places are counted from the present order, so TOP still runs from 1 after a sort.
 */
export const cellsOf = ({ columns, rows }: PointsTable): RankCell[][] =>
  rows.map((row, index) => columns.map(column => column.cellOf(row, index + 1)))

/** The table after a tap on a head. */
export function afterSortTap(table: PointsTable, tapped: number): PointsTable {
  const sizeOf = table.columns[tapped]?.sizeOf
  // Columns made without sortable, such as names and places, have no sizeOf: a tap on them changes
  // nothing, as does a position outside the table.
  if (!sizeOf) return table
  const columns = sortedBy(table.columns, tapped)
  // The direction comes from the new columns, which already reflect this tap, not from the table
  // passed in.
  return { columns, rows: inSortOrder(table.rows, columns[tapped]!.status, sizeOf) }
}

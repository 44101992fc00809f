/*
 * Describes the points posters as paintings: a size and a list of views with fixed coordinates.
 * The briefing has a fixed height, while a ranking grows with its rows. `pointsRankPoster` picks
 * an entry of `layouts` for the title and the cells, and adds the frame, the period and the
 * company line that all layouts share.
 */
import type { Painting } from '@/components/poster/painting'
import { signedIn } from '@/store'
import { formatDate } from '@/utils/dates'
import type { Amount } from '@/utils/money'
import { setFilterDate } from '@/utils/period-days'
import ground from '../assets/points-ground.svg'
import head from '../assets/points-head.svg'
import strip from '../assets/points-strip.svg'
import {
  companyLine,
  dividedRows,
  flushRight,
  image,
  MOST_ROWS,
  pen,
  place,
  POSTER_WIDTH,
  rect,
  ROW_HEIGHT,
  slashed,
  wholeNumber,
  writeTime,
} from './poster-parts'

const writeTitle = pen(36, '#FFEFD4')
const write = pen(32, '#FF8E12')
const DIVIDER = '#FFE0BD'
/**
 * `box` goes to `rect` unchanged; the ranking passes left, top, width and height, the last growing
 * with the rows.
 */
const panel = (...box: [number, number, number, number]) => ({
  ...rect('rgba(255,255,255,.78)', ...box),
  radius: 10,
})

/** The user's own points of the month and the year. */
export const pointsBriefingPoster = (figures: readonly { name: string; num?: Amount }[]): Painting => ({
  width: POSTER_WIDTH,
  height: 788,
  views: [
    image(ground, 0, 0, POSTER_WIDTH, 788),
    writeTitle(`${signedIn.value.user.name ?? ''}战绩分享`, 102, 54, 25),
    writeTime(`截止于：\u00a0${formatDate(new Date(), 'yyyy/MM/dd')} `, 102, 126),
    panel(24, 362, 542, 222),
    image(strip, 54, 606, 488, 64),
    ...companyLine(694, 710),
    ...dividedRows(
      figures,
      ({ name, num }, row) => [
        write(name, 112, 398 + 108 * row, 16),
        write(wholeNumber(num), 398, 398 + 108 * row, 7),
      ],
      row => rect(DIVIDER, 56, 362 + 110 * row, 478, 1),
    ),
  ],
})

/**
 * Loose on purpose of the layouts: staff rows may lack `setting`, and a missing name is handed to
 * the pen as undefined.
 */
interface PointsRow {
  user?: { name?: string }
  setting?: { name?: string }
  integral: Amount
}

export interface PointsRanking {
  /** The staff by their points, the champion of each task, or the staff in one task. */
  layout: 'staff' | 'champions' | 'task'
  /** In the order in which they are shown. */
  rows: readonly PointsRow[]
  /** The name of the chosen period, such as 本月. */
  period: string
  /** The first and the last day of 自定义, as texts or in milliseconds. */
  customDate?: readonly (string | number)[]
  /**
   * Read by the `task` layout; the other titles ignore it.
   */
  taskName?: string
}

const pointsOf = ({ integral }: PointsRow) => `${wholeNumber(integral)}积分`

/**
 * The entries share one shape, so `pointsRankPoster` can call any of them alike. `top` is the
 * height at which the row's texts are written.
 */
const layouts = {
  staff: {
    title: () => '成员积分排行榜',
    cells: (row: PointsRow, index: number, top: number) => [
      place(index, write, 56, top),
      write(row.user?.name, 152, top, 10),
      write(pointsOf(row), 354, top, 8),
    ],
  },
  champions: {
    title: () => '单项冠军排行榜',
    // The index is unused: each row is the champion of another task, so there is no place to draw.
    cells: (row: PointsRow, _: number, top: number) => [
      write(row.setting?.name, 56, top, 10),
      write(row.user?.name, 256, top, 7),
      flushRight(write(pointsOf(row), 546, top, 8)),
    ],
  },
  task: {
    title: (taskName: string) => `${taskName}指标排行榜`,
    cells: (row: PointsRow, index: number, top: number) => [
      place(index, write, 58, top),
      write(row.user?.name, 152, top, 11),
      write(pointsOf(row), 354, top, 10),
    ],
  },
}

/**
 * `customDate` counts only when the period is 自定义. Callers may pass it along with any other
 * period, whose days come from `setFilterDate`.
 */
function periodText({ period, customDate = [] }: PointsRanking): string {
  const days =
    period === '自定义' ? customDate.map(day => formatDate(day, 'yyyy-MM-dd')) : setFilterDate(period)
  // Without days the text is empty, and the poster shows the bare label.
  return days?.map(slashed).join(' - ') ?? ''
}

export function pointsRankPoster(ranking: PointsRanking): Painting {
  const { title, cells } = layouts[ranking.layout]
  // Cut before the height is worked out, so that the poster's height has an upper bound.
  const rows = ranking.rows.slice(0, MOST_ROWS)
  // The panel begins at 164, which leaves 132 below its last row; the company line at `height -
  // 104` thus stands 28 under the panel. Change these numbers together.
  const height = 296 + ROW_HEIGHT * rows.length
  return {
    width: POSTER_WIDTH,
    height,
    views: [
      image(head, 0, 0, POSTER_WIDTH, 150),
      rect('#FDBB01', 0, 145, POSTER_WIDTH, height - 140),
      writeTitle(title(ranking.taskName ?? ''), 96, 54, 24),
      writeTime(`时间：\u00a0${periodText(ranking)}`, 102, 112),
      panel(24, 164, 542, ROW_HEIGHT * rows.length),
      ...dividedRows(
        rows,
        (row, index) => cells(row, index, 200 + ROW_HEIGHT * index),
        index => rect(DIVIDER, 56, 164 + ROW_HEIGHT * index, 478, 2),
      ),
      ...companyLine(height - 104, height - 88),
    ],
  }
}

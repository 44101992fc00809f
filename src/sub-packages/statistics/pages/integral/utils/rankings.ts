/*
 * Describes three points rankings in one table, `kinds`, and turns the chosen one into a card with
 * `useRanking`. An entry tells how its record is set up, how its columns and rows are read and,
 * where it has them, what a tap on a row opens and which poster layout it uses. The choices live
 * in the card's record, loading goes through `useCard`, and a sort reassigns the loaded table from
 * which the cells are computed. Opening the whole ranking or painting a poster needs loaded data.
 */
import { computed } from 'vue'
import type { Ask } from '@/flows/load'
import { navigate } from '@/utils/navigation'
import { useCard } from '../../../utils/card'
import {
  datesOf,
  newPicker,
  periods,
  type CardQuery,
  type CardSetup,
  type StatisticsData,
} from '../../../utils/commom'
import { pointsRankPoster, type PointsRanking } from '../../../utils/points-posters'
import {
  afterSortTap,
  cellsOf,
  championColumns,
  Indicator,
  staffColumns,
  taskColumns,
  type PointsRow,
  type PointsTable,
} from './ranking-tables'

interface RankingKind {
  /**
   * A function, so that each record gets a picker object of its own and no two cards share one
   * choice.
   */
  setup(): CardSetup
  read(ask: Ask, query: CardQuery, record: StatisticsData, dataType: number): Promise<PointsTable>
  openRow?(row: PointsRow, record: StatisticsData): void
  poster?: PointsRanking['layout']
}

const indicators = [
  { id: Indicator.points, name: '积分' },
  { id: Indicator.rate, name: '完成率' },
  { id: Indicator.count, name: '完成次数' },
  { id: Indicator.rankChange, name: '积分排名对比' },
]
const dateList = periods.pointRankings

/**
 * Ids may be numbers or texts, so they are made numbers before they are compared with `Indicator`.
 * A card without pickers, like the task ranking, gives an empty list.
 */
const chosenIndicators = ({ pickerList }: StatisticsData) => pickerList[0]?.chosen.map(Number) ?? []

/** Two months take the place of the period while the staff's places are compared. */
export const isComparing = (record: StatisticsData): boolean =>
  chosenIndicators(record).includes(Indicator.rankChange)

const kinds = {
  getTaskRankingListApi: {
    setup: () => ({ title: '任务排行', dateList }),
    read: async (ask, { timeType, time }, _, type) => ({
      columns: taskColumns,
      rows: (await ask('getTaskRankingListApi', { type, timeType, time })) ?? [],
    }),
  },
  getPersonalRankingListApi: {
    setup: () => ({
      title: '人员排行',
      dateList,
      pickerList: [newPicker('数据指标', indicators, { limit: 3, count: 3 })],
    }),
    async read(ask, { timeType, time }, record) {
      // The comparison sends two months and no `timeType`: in January 2027, unless the user chose
      // others, `time` is "2026-11,2026-12".
      const query = isComparing(record)
        ? { time: datesOf(record).contrast.join(), target: '1', isContrast: 1 }
        : { timeType, time, isContrast: 0 }
      // `columns` is evaluated before the request is awaited, so it belongs to the same choice as
      // `query` even if the user picks other indicators meanwhile.
      return {
        columns: staffColumns(chosenIndicators(record)),
        rows: (await ask('getPersonalRankingListApi', query)) ?? [],
      }
    },
    openRow: ({ user }) =>
      navigate({
        url: '/sub-packages/get-task/pages/year-detail',
        data: { id: user?.id, userName: user?.name },
      }),
    poster: 'staff',
  },
  getSingleRankingListApi: {
    setup: () => ({ title: '单项排行', dateList }),
    read: async (ask, { timeType, time }) => ({
      columns: championColumns,
      rows: (await ask('getSingleRankingListApi', { timeType, time })) ?? [],
    }),
    openRow: ({ setting }, rankData) =>
      navigate({
        url: '/sub-packages/statistics/pages/integral/rank-details',
        data: { info: { rankData }, id: setting?.id },
      }),
    poster: 'champions',
  },
} satisfies Record<string, RankingKind>

export type RankingApi = keyof typeof kinds

/** The ranking that an address names; the task ranking when it names anything else. */
export const knownRanking = (api: unknown): RankingApi =>
  (Object.keys(kinds) as RankingApi[]).find(known => known === api) ?? 'getTaskRankingListApi'

export const rankingSetup = (api: RankingApi): CardSetup => kinds[api].setup()

export const periodOf = (record: StatisticsData) => ({
  period: record.dateList[record.dateCurrent]?.name ?? '',
  customDate: datesOf(record).customDate,
})

/** What tells the page of the whole ranking which one it is, and how its card was sorted. */
export interface HandedRanking {
  api?: unknown
  sort?: { column: number; status: 1 | 2 }
}

/** One of the three rankings of points, in its card or on its own page. */
export function useRanking(api: RankingApi, record: StatisticsData, dataType: () => number) {
  // Widened to the interface, because the entries of `kinds` don't all have `openRow` and
  // `poster`.
  const kind: RankingKind = kinds[api]
  const card = useCard(record, (...asked) => kind.read(...asked, dataType()))
  const cells = computed(() => (card.data ? cellsOf(card.data) : []))

  return {
    card,
    canJumb: !!kind.openRow,
    canShare: !!kind.poster,
    // A getter keeps the cells live; a destructured copy would stay at the moment of the call.
    get cells() {
      return cells.value
    },
    sort(column: number): void {
      // Before anything is loaded a tap on a header does nothing.
      card.data &&= afterSortTap(card.data, column)
    },
    // `index` counts in the order that is shown now, after any sort. `handed` lets a caller pass
    // another record on to the opened page.
    openRow: (index: number, handed = card.record) => kind.openRow?.(card.data!.rows[index]!, handed),
    openWhole(): void {
      const { columns } = card.data!
      // Without a sorted column this is -1, `status` is then undefined, and no sort is handed
      // over.
      const column = columns.findIndex(({ status }) => status)
      const status = columns[column]?.status
      const rankList: HandedRanking = { api, sort: status ? { column, status } : undefined }
      // The id is one less than the data type, since `useHandedRecord` adds one again: 1 travels
      // as 0 and arrives as 1.
      navigate({
        url: '/sub-packages/statistics/pages/integral/rank-list',
        data: { rankData: { ...card.record, rankList }, type: { id: dataType() - 1 } },
      })
    },
    // Undefined for a kind without a layout. `Infinity` passes all rows on, and `pointsRankPoster`
    // still cuts them to its own maximum.
    poster: (rowCount = Infinity) =>
      kind.poster &&
      pointsRankPoster({
        layout: kind.poster,
        rows: card.data!.rows.slice(0, rowCount),
        ...periodOf(card.record),
      }),
  }
}
export type Ranking = ReturnType<typeof useRanking>

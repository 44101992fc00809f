import type { EChartsOption } from 'echarts'
import { reactive, watch } from 'vue'
import { useLastWish, useLoad, type Ask, type Loaded } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { onLoad } from '@/platform/pages'
import { signedIn } from '@/store'
import { navigate } from '@/utils/navigation'
import {
  followToday,
  getApiParams,
  newRecord,
  type CardQuery,
  type CardSetup,
  type StatisticsData,
} from './commom'

/** What a card shows; with neither a chart nor rows it is empty. */
export interface CardContent {
  chartOption?: EChartsOption
  rows?: readonly unknown[]
}

export interface Card<Content extends CardContent = CardContent> extends Loaded<Content> {
  record: StatisticsData
  /** Changes the choices and loads what they ask for. */
  choose(change: Partial<StatisticsData>): Promise<boolean>
}

const keptRecords = new Map<string, StatisticsData>()
watch(
  () => signedIn.value.token,
  () => keptRecords.clear(),
  { flush: 'sync' },
)

/** Choices that are there again at the next visit, until the user or the company changes. */
export function keptRecord(key: string, setup: CardSetup): StatisticsData {
  if (!keptRecords.has(key)) keptRecords.set(key, newRecord(setup))
  return keptRecords.get(key)!
}

/** A card's choices with what was loaded for them. The last choice wins, and never shows an earlier one's data. */
export function useCard<Content extends CardContent>(
  choices: StatisticsData,
  read: (ask: Ask, query: CardQuery, record: StatisticsData) => Promise<Content>,
): Card<Content> {
  const record = reactive(choices)
  const content = useLoad(
    ask => {
      followToday()
      return read(ask, getApiParams(record), record)
    },
    ({ chartOption, rows }) => !chartOption && !rows?.length,
  )
  return Object.assign(content, {
    record,
    choose(change: Partial<StatisticsData>) {
      Object.assign(record, change)
      return content.renew()
    },
  })
}

/**
 * Loads the figures of a page, or of a part of it, when that opens, and again when something was written since or
 * another day has begun.
 */
export function useFigures(load: () => unknown): void {
  const lastWish = useLastWish()
  const loadAll = () => void lastWish(async () => void load())
  onLoad(loadAll)
  lastWish.catchUpWith(loadAll)
}

/** Opens a card's whole ranking. Only the choices travel: an address is too short for the rows. */
export const openRanking = (
  url: string,
  { record }: Pick<Card, 'record'>,
  viewType: number | null = null,
): void => navigate({ url, data: { rankData: record, type: { id: viewType } } })

/** What `openRanking` has handed to this page. */
export function useHandedRecord() {
  const { rankData, type } = useQuery({
    rankData: { title: '排行榜' } as CardSetup,
    type: { id: 0 as number | null },
  })
  return { record: newRecord(rankData), dataType: (type.id ?? 0) + 1 }
}

/*
 * Holds the pickers and readers of the lead cards. A setup puts the choices into a record,
 * `getApiParams` turns them into a `CardQuery`, and a reader maps that to the server's fields and
 * returns a chart or ranking rows. The readers take `pickerChoose` by position, so the order of
 * the pickers is part of the contract.
 */
import { toTopRows } from '@/components/top/rows'
import type { Ask } from '@/flows/load'
import { PIE_RADIUS, pieChart } from './charts'
import { newPicker, periods, type CardQuery, type CardSetup } from './commom'

export const REGION_VIEW = 2
const TODAY = 1

const events = [
  { id: 1, name: '新建' },
  { id: 4, name: '转化' },
  { id: 5, name: '无效' },
  { id: 6, name: '沟通次数' },
]
const dimensions = [
  { id: 1, name: '企业' },
  { id: 2, name: '省级' },
]
/**
 * The first entry must stay first: `residentialPickers` cuts it off outside the region view. As
 * the first item is also the one chosen at the start, that view begins with 2 and the others with
 * 3.
 */
const statuses = [
  { id: 2, name: '待跟进' },
  { id: 3, name: '跟进中' },
  { id: 4, name: '已转化' },
  { id: 5, name: '无效' },
  { id: 7, name: '线索总数' },
]

/**
 * Begins with the first event alone; a second can be added for comparison.
 */
export const trendPickers = () => [newPicker('对比指标', events, { limit: 2 })]

/** Leads that wait for a follower belong to no person or team. */
export const residentialPickers = (viewType: number) => [
  newPicker('选择指标', viewType === REGION_VIEW ? statuses : statuses.slice(1)),
]

export const dimensionSetup = (): CardSetup => ({
  title: '线索维度排名',
  ranking: 'dimensions',
  dateList: periods.leads,
  pickerList: [newPicker('选择指标', dimensions), newPicker('数据指标', events)],
})

export async function readDimensions(ask: Ask, { pickerChoose, timeType, time }: CardQuery) {
  // Same order as the pickers in `dimensionSetup`: the dimension, then the event. An untouched
  // card sends "1" for both.
  const [ccr_wd, ccr_type] = pickerChoose
  const ranked = await ask('getCompanyClueRankList', {
    ccr_wd,
    ccr_type,
    time_type: timeType,
    time_range: time,
  })
  return {
    headData: { fir: 'TOP', sec: '名称', thi: '数量' },
    rows: toTopRows(ranked, ({ name, num }) => ({ name, count: num || 0 })),
    canJumb: true,
  }
}

export async function readResidential(ask: Ask, { pickerChoose: [cmt_type] }: CardQuery, dataType: number) {
  // The period is fixed, whatever the query says; of the choices only the picked status is sent.
  const ranked = await ask('getClueCommunityList', { stat_type: dataType, cmt_type, time_type: TODAY })
  return {
    headData: { fir: 'TOP', sec: '名称', thi: '次' },
    rows: toTopRows(ranked, ({ name, total }) => ({ name, count: total || 0 })),
  }
}

export async function readActivity(ask: Ask, { timeType, time }: CardQuery) {
  const counts = await ask('getClueActiveCompanyList', { time_type: timeType, time_range: time })
  // The order ties each part to its colour. Missing counts become 0, and `pieChart` drops such
  // parts, so with two zeros there is no chart and the card is empty.
  const parts = [
    { name: '不活跃企业', num: counts?.not_active_num ?? 0 },
    { name: '活跃企业', num: counts?.active_num ?? 0 },
  ]
  return {
    chartOption: pieChart(parts, ['#83D5FF', '#68DFC5'], {
      radius: PIE_RADIUS,
      center: ['50%', '46%'],
      selectedMode: 'single',
    }),
  }
}

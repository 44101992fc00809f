/*
 * Reads one distribution and makes both the ring and the ranking rows from it, so the two show the
 * same figures.
 */
import { toTopRows } from '@/components/top/rows'
import type { Ask } from '@/flows/load'
import { ringChart } from './charts'
import type { CardQuery, StatisticsData } from './commom'

/** Deals by contract type, or on the amount card by amount interval. */
export async function readDistribution(
  ask: Ask,
  { timeType, time }: CardQuery,
  { ranking }: StatisticsData,
  dataType: number,
) {
  // The amount card asks for index 2 and adds the share to the count: 12 with a `per` of 30 reads
  // "12/30%", and a missing share reads 0%.
  const isAmount = ranking === 'amounts'
  const parts = await ask('getDistributionList', {
    data_type: dataType,
    index: isAmount ? 2 : 1,
    time_type: timeType,
    time_range: time,
  })
  return {
    chartOption: ringChart(parts),
    headData: { fir: 'TOP', sec: '名称', thi: isAmount ? '数量/占比' : '数量' },
    rows: toTopRows(parts, ({ name, num, per }) => ({ name, count: isAmount ? `${num}/${per || 0}%` : num })),
  }
}

/*
 * Provides the two trend cards of the points statistics, both on kept records, so that their
 * periods outlast a visit. The points trend draws one line from daily sums; the task trend first
 * fetches the tasks for its picker and then asks for the lines of the chosen ones.
 */
import type { Named } from '@/store/records/common'
import { numbered } from '@/utils/numbered'
import { TrendTarget } from '@/utils/task-codes'
import { keptRecord, useCard } from '../../../utils/card'
import { trendChart } from '../../../utils/charts'
import { getApiParams, newPicker, periods } from '../../../utils/commom'

const dateList = periods.pointTrends

export const usePointsTrend = (dataType: () => number) =>
  useCard(keptRecord('pointsTrend', { title: '积分趋势', dateList }), async (ask, { timeType, time }) => {
    const days = (await ask('getIntegralTrendList', { type: dataType(), day: timeType, time })) ?? []
    return {
      chartOption: trendChart(
        days.map(({ created_at, integral }) => ({
          stat_date: created_at,
          data: [{ name: '积分', num: integral }],
        })),
        [1, 3, 5, 7],
      ),
    }
  })

const taskPicker = (tasks: Named[]) => newPicker('选择任务', tasks, { limit: 2, count: 2 })

/** Two tasks side by side; each visit and each view begins with the company's first two. */
export function useTaskTrend(dataType: () => number) {
  // Undefined until the first successful answer. An empty list counts as loaded and isn't asked
  // for again, while a failed request leaves the next load to retry.
  let tasks: Named[] | undefined
  const pickerList = [taskPicker([]), newPicker('选择维度', numbered('积分', '完成率'))]
  const card = useCard(
    keptRecord('taskTrend', { title: '任务完成趋势', dateList, pickerList }),
    async (ask, _, record) => {
      if (!tasks) {
        tasks = ((await ask('getBasicTaskList', { type: '' })) ?? []).map(({ id, name }) => ({ id, name }))
        // Replaces the picker of the kept record, so the tasks start afresh while the period and
        // the dimension stay as they were.
        record.pickerList[0] = taskPicker(tasks)
      }
      // The query that `useCard` passes was made before the picker was filled and could lack the
      // tasks, so it is built again here.
      const {
        pickerChoose: [settingIds, target],
        timeType,
        time,
      } = getApiParams(record)
      const chart = trendChart(
        await ask('getTaskTrendListApi', { type: dataType(), timeType, time, settingIds, target }),
      )
      if (chart && Number(target) === TrendTarget.completionRate)
        chart.yAxis = { type: 'value', max: 100, axisLabel: { formatter: '{value}%' } }
      return { chartOption: chart }
    },
  )
  return Object.assign(card, {
    // Goes back to the first period and the first two tasks, but keeps the chosen dimension.
    restart: () =>
      card.choose({ dateCurrent: 0, pickerList: [taskPicker(tasks ?? []), card.record.pickerList[1]!] }),
  })
}

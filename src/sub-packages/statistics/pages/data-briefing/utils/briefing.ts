/*
 * Loads the briefing's figures and funnels for the chosen people and time, and builds the link
 * that exports them. The choice feeds one computed query, which both the request and the link
 * read, so they agree on the filters. Changes go through choose, which updates the choice and then
 * renews the figures.
 */
import { computed, reactive } from 'vue'
import { thisMonth } from '@/components/briefing-filter/briefing-period'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { scopeFields } from '@/flows/scope'
import { exportUrl } from '@/components/report-export/export-url'
import { followToday, today } from '../../../utils/commom'
import { funnelStages } from './funnel'

export const Counting = { added: 1, accumulated: 2 } as const

/** The figures for the chosen people and time, which begin as the workbench had them. */
export function useBriefing() {
  const { type, item } = useQuery({ type: Number, item: thisMonth() })
  // A period handed over with fields missing takes those from this month.
  const { timeString, timeId, timeArr } = { ...thisMonth(), ...item }
  // Any type but accumulated starts as added. The dates of a period are kept only if it has no
  // timeId.
  const choice = reactive({
    statType: (type === Counting.accumulated ? type : Counting.added) as number,
    period: { timeString, timeId, timeArr: timeId ? [] : timeArr },
    /** Empty for today. */
    day: '',
  })

  const query = computed(() => {
    const { statType, period, day } = choice
    // Only one way of telling the time is filled: a period for added figures, a single day for
    // accumulated ones.
    const time =
      statType === Counting.added
        ? { timeType: period.timeId, timeRange: period.timeArr.join(), statDate: '' }
        : { timeType: '', timeRange: '', statDate: day || today.value }
    return { statType, ...scopeFields(), ...time }
  })

  const figures = useLoad(async ask => {
    // Comes before query.value is read, because an empty day takes its date from today.
    followToday()
    const { overview, clue_funnel, follow_stage_funnel } = await ask('getClueDealAnalyseAPI', query.value)
    return {
      briefingList: overview.map((figure, position) => ({ ...figure, prefix: position < 2 ? '' : '¥' })),
      conversion: funnelStages(clue_funnel),
      follow: funnelStages(follow_stage_funnel),
    }
  })

  function choose(change: Partial<typeof choice>): void {
    Object.assign(choice, change)
    void figures.renew()
  }

  function reportLink(): string {
    const { statType, userIds, timeType, timeRange, statDate, deptIds } = query.value
    return exportUrl('/manage/basic/stat/exportClientInfo', {
      stat_type: statType,
      user_ids: userIds,
      time_type: timeType,
      time_range: timeRange,
      stat_date: statDate,
      dept_ids: deptIds,
    })
  }

  return { choice, figures, choose, reportLink }
}

import { reactive, watch } from 'vue'
import { thisMonth, type BriefingPeriod } from '@/components/briefing-filter/briefing-period'
import { useLastWish } from '@/flows/load'
import { scopeFields } from '@/flows/scope'
import { state } from '@/store'

const titles = ['新建线索', '新建客户', '转化率', '累计线索', '累计客户', '转化率']

/** New and accumulated leads and customers, for a period and for chosen people and departments. */
export function useDataBriefing() {
  const lastWish = useLastWish()

  const briefing = reactive({
    period: thisMonth(),
    cells: titles.map(title => ({ title, num: '--' as number | string })),
    /** The figures still belong to an earlier choice. */
    isOutdated: false,
    load: () =>
      lastWish(async ask => {
        const data = await ask('getDealAnalyseBriefAPI', {
          ...scopeFields(),
          timeType: briefing.period.timeId,
          timeRange: briefing.period.timeArr.join(),
          statDate: '',
        })
        const figures = [data.common, data.accumulate].flatMap(part => [
          part.clue_num,
          part.client_num,
          part.conversion_rate,
        ])
        briefing.cells = titles.map((title, index) => ({ title, num: figures[index] ?? 0 }))
        briefing.isOutdated = false
      }),
    /** Loads for another choice. */
    renew() {
      briefing.isOutdated = true
      return briefing.load()
    },
    choosePeriod(period: BriefingPeriod) {
      briefing.period = period
      void briefing.renew()
    },
  })
  // The full briefing changes the people too, and forgets them when it is left.
  watch(
    () => state.my.briefingContacts,
    () => (briefing.isOutdated = true),
  )
  return briefing
}

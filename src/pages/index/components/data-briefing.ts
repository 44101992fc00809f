import { reactive } from 'vue'
import { dottedRange, type Period } from '@/components/time-custom-range/periods'
import { useLastWish } from '@/flows/load'
import { checkIdentity } from '@/flows/scope'
import { state } from '@/store'

const titles = ['新建线索', '新建客户', '转化率', '累计线索', '累计客户', '转化率']

/** New and accumulated leads and customers, for a period and for chosen people and departments. */
export function useDataBriefing() {
  const lastWish = useLastWish()

  const briefing = reactive({
    timeString: '本月',
    /** The chosen period; none while a range of two days is chosen. */
    timeId: 5 as number | '',
    timeArr: [] as string[],
    cells: titles.map(title => ({ title, num: '--' as number | string })),
    /** The figures still belong to an earlier choice. */
    isOutdated: false,
    load: () =>
      lastWish(async ask => {
        const { ids, deptIds, isWhole } = checkIdentity(state.my.briefingContacts)
        const data = await ask('getDealAnalyseBriefAPI', {
          deptIds: isWhole ? '' : deptIds.join(),
          userIds: isWhole ? '' : ids.join(),
          timeType: briefing.timeId,
          timeRange: briefing.timeArr.join(),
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
    choosePeriod({ id, name }: Period) {
      Object.assign(briefing, { timeString: name, timeId: id, timeArr: [] })
      void briefing.renew()
    },
    chooseRange(days: string[]) {
      const timeString = dottedRange(days)
      Object.assign(briefing, { timeString, timeId: '', timeArr: days })
      void briefing.renew()
    },
  })
  return briefing
}

import { computed, reactive } from 'vue'
import { useLastWish } from '@/flows/load'
import { dispatch, signedIn, state } from '@/store'
import type { Contact } from '@/store/modules/my'

export interface Period {
  id: number
  name: string
}

const isPerson = (contact: Contact) => !!contact.department_ids?.length
/** The company itself, which covers everybody. */
const isCompany = (contact: Contact) =>
  !isPerson(contact) && Number(contact.p_ids) === 0 && 'p_ids' in contact

/** Whose figures are shown: of the chosen people and departments, else those that the user's own place gives him. */
export function checkIdentity(chosen: Contact[] | '') {
  if (!chosen || !chosen.length) return { names: ownNames(), ids: [], deptIds: [], isWhole: false }
  return {
    names: chosen.map(({ name }) => name),
    ids: chosen.filter(isPerson).map(({ id }) => id),
    deptIds: chosen.filter(contact => !isPerson(contact)).map(({ id }) => id),
    isWhole: chosen.some(isCompany),
  }
}

function ownNames(): string[] {
  const { role, is_manage, user } = signedIn.value
  if ([1, 2, 3].includes(Number(role))) return ['全部']
  if (Number(is_manage) === 2) return [user.nickname]
  return user.department_name ?? ['下属']
}

const titles = ['新建线索', '新建客户', '转化率', '累计线索', '累计客户', '转化率']

/** New and accumulated leads and customers, for a period and for chosen people and departments. */
export function useDataBriefing() {
  const lastWish = useLastWish()
  const identity = computed(() => checkIdentity(state.my.briefingContacts))

  const briefing = reactive({
    timeString: '本月',
    /** The chosen period; none while a range of two days is chosen. */
    timeId: 5 as number | '',
    timeArr: [] as string[],
    cells: titles.map(title => ({ title, num: 0 as number | string })),
    load: () =>
      lastWish(async ask => {
        const { ids, deptIds, isWhole } = identity.value
        const reply = await ask(() =>
          dispatch('getDealAnalyseBriefAPI', {
            deptIds: isWhole ? '' : deptIds.join(),
            userIds: isWhole ? '' : ids.join(),
            timeType: briefing.timeId,
            timeRange: briefing.timeArr.join(),
            statDate: '',
          }),
        )
        const figures = [reply.data.common, reply.data.accumulate].flatMap(part => [
          part.clue_num,
          part.client_num,
          part.conversion_rate,
        ])
        briefing.cells = titles.map((title, index) => ({ title, num: figures[index] ?? 0 }))
      }),
    choosePeriod({ id, name }: Period) {
      Object.assign(briefing, { timeString: name, timeId: id, timeArr: [] })
      void briefing.load()
    },
    chooseRange(days: string[]) {
      const timeString = days.map(day => day.replaceAll('-', '.')).join('-')
      Object.assign(briefing, { timeString, timeId: '', timeArr: days })
      void briefing.load()
    },
  })
  return { briefing, identity }
}

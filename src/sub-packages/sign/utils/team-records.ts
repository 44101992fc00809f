import { computed, shallowRef, watch } from 'vue'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { dispatch } from '@/store'
import type { TeamClockRow } from '@/store/records/attendance'
import { useDepartmentChoice } from './department-choice'
import { anyChoice, teamStatusChoices, type FilterChoice } from './record-lists'

export type TeamPeriod = { date: string } | { month: string }

/** A month's visits have a row for each person and label, so the person's id alone doesn't tell rows apart. */
const withOwnId = (row: TeamClockRow) => ({ ...row, userId: row.id, id: `${row.id}-${row.clock_tag_id}` })
export type TeamRow = ReturnType<typeof withOwnId>

/** Who of the team clocked what, filtered by department and by status or, for visits, by label. */
export function useTeamRecords(period: TeamPeriod, isCommute: boolean) {
  const { department, pickDepartment } = useDepartmentChoice()
  const choice = shallowRef<FilterChoice>()

  const shared = {
    query: () => ({
      ...period,
      departmentId: department.value?.id,
      [isCommute ? 'type' : 'clockTagId']: choice.value?.value,
    }),
    tellsEnd: 'date' in period,
  }
  const list = isCommute
    ? usePagedList({
        ...shared,
        ask: query => dispatch('getTeamCommuteList', query),
        rows: all => ({ list: all.map(withOwnId) }),
        size: Infinity,
      })
    : usePagedList({
        ...shared,
        ask: query => dispatch('getTeamOutsideList', query),
        rows: ({ list = [], total }) => ({ list: list.map(withOwnId), total }),
        size: 10,
      })

  const labels = useLoad(ask => ask('getClockTagList'))
  const choices = computed(() =>
    isCommute
      ? teamStatusChoices
      : [anyChoice, ...(labels.data ?? []).map(({ id, name }) => ({ name, value: String(id) }))],
  )
  watch([department, choice], () => void list.renew())

  return { list, department, pickDepartment, labels, choices, choice }
}

import { computed, ref, shallowReactive } from 'vue'
import { failureOf } from '@/flows/ask'
import { useLoad, type Ask } from '@/flows/load'
import { readIndicatorGroups } from '@/flows/target-indicators'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import type { TargetIndicator, TargetMember } from '@/store/records/targets'
import { retryWhenFree } from '@/utils/retry-when-free'
import { isAccepted, openIndicators, savedText, thisMonth, type TargetEntry } from './month-target'

/** A member's new values; `id` is that of his target, 0 while he has none. */
export interface MemberEdit {
  userId: number
  id: number
  list: TargetEntry[]
  /** Those of the list that the server hasn't got yet. */
  changes: TargetEntry[]
}
type MonthEdit = MemberEdit & { targetTime: string }

export const useTeamMonth = (chosenMonth = thisMonth) =>
  useLoad(ask => ask('getTeamDetail', { target_time: chosenMonth() }))

/** The staff and sub-departments of the department that the user has walked into, with their targets. */
export function useMemberTable(chosenMonth = thisMonth) {
  /** The present department first, the company last; empty until that is known. */
  const path = ref<number[]>([])
  const indicators = ref<TargetIndicator[]>()

  async function readIndicators(ask: Ask): Promise<void> {
    indicators.value ??= openIndicators(await readIndicatorGroups(ask))
  }
  async function readMembers(ask: Ask) {
    if (!path.value.length) path.value = (await ask('getDepartmentList')).slice(0, 1).map(({ id }) => id)
    return ask('getTargetList', { target_time: chosenMonth(), pid: path.value[0] })
  }
  const members = useLoad(async ask => (await Promise.all([readMembers(ask), readIndicators(ask)]))[0])

  function walk(to: number[]): void {
    path.value = to
    void members.renew()
  }
  return {
    members,
    path,
    indicators,
    load: members.load,
    enter: (departmentId: number) => walk([departmentId, ...path.value]),
    goBack: () => walk(path.value.slice(1)),
    startAtTop: () => walk([]),
  }
}

export const MemberType = { staff: 1, department: 2 } as const

/** Saves members' values one after the other. They show in the table meanwhile, and go when they aren't taken. */
export function useMemberSaves(
  { members }: ReturnType<typeof useMemberTable>,
  chosenMonth: () => string,
  onSaved: () => Promise<unknown>,
) {
  const underWay = shallowReactive<MonthEdit[]>([])

  const withEdit = (rows: TargetMember[], { userId, targetTime, list }: MonthEdit) =>
    rows.map(row =>
      row.type === MemberType.staff && row.id === userId && targetTime === chosenMonth()
        ? { ...row, data: { ...row.data, list } }
        : row,
    )
  const rows = computed(() => underWay.reduce(withEdit, members.data ?? []))

  async function save(edit: MemberEdit): Promise<void> {
    const monthEdit = { ...edit, targetTime: chosenMonth() }
    const request = { ...monthEdit, list: edit.changes }
    underWay.push(monthEdit)
    try {
      if (!isAccepted(await retryWhenFree(() => dispatch('updateTarget', request)))) return
      showToast(savedText(edit.id))
      // The values are stored, so they stay in the table even when it can't be read again.
      members.data &&= withEdit(members.data, monthEdit)
      void onSaved()
    } catch (error) {
      failureOf(error)
    } finally {
      underWay.splice(underWay.indexOf(monthEdit), 1)
    }
  }
  return { rows, save }
}

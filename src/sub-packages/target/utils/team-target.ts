import { computed, ref, shallowReactive } from 'vue'
import { failureOf } from '@/flows/ask'
import { useLoad, type Ask } from '@/flows/load'
import { readIndicatorGroups } from '@/flows/target-indicators'
import type { TargetIndicator, TargetMember } from '@/store/records/targets'
import { entriesOf, openIndicators, thisMonth, type TypedTotals } from './month-target'
import { saveTarget } from './save-target'

/** The values that were typed for a member. */
export interface MemberEdit {
  userId: number
  typed: TypedTotals
}
type MonthEdit = MemberEdit & { month: string }

export const MemberType = { staff: 1, department: 2 } as const

const isEdited = ({ type, id }: TargetMember, { userId }: MemberEdit) =>
  type === MemberType.staff && id === userId

export const useTeamMonth = (chosenMonth = thisMonth) =>
  useLoad(async ask => (await ask('getTeamDetail', { target_time: chosenMonth() })) ?? { status: 0 })

/** The staff and sub-departments of the department that the user has walked into, with their targets. */
export function useMemberTable(chosenMonth = thisMonth) {
  /** The present department first, the company last; empty until that is known. */
  const path = ref<number[]>([])
  const indicators = ref<TargetIndicator[]>()

  async function readIndicators(ask: Ask): Promise<void> {
    indicators.value = openIndicators(await readIndicatorGroups(ask))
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
    enter: (departmentId: number) => walk([departmentId, ...path.value]),
    goBack: () => walk(path.value.slice(1)),
    startAtTop: () => walk([]),
  }
}

/** Saves members' values one after the other. They show in the table meanwhile, and go when they aren't taken. */
export function useMemberSaves(
  { members, path, indicators }: ReturnType<typeof useMemberTable>,
  chosenMonth: () => string,
) {
  const underWay = shallowReactive<MonthEdit[]>([])
  /** What a lost network has kept from being saved, by month and member. */
  const unsaved = new Map<string, TypedTotals>()

  const withEdit = (rows: TargetMember[], edit: MonthEdit) =>
    rows.map(row =>
      isEdited(row, edit) && edit.month === chosenMonth()
        ? {
            ...row,
            data: { ...row.data, list: entriesOf(indicators.value ?? [], row.data?.list, edit.typed) },
          }
        : row,
    )
  const rows = computed(() => underWay.reduce(withEdit, members.data ?? []))

  async function save(edit: MemberEdit): Promise<void> {
    const monthEdit = { ...edit, month: chosenMonth() }
    const query = { target_time: monthEdit.month, pid: path.value[0] }
    const isHis = (row: TargetMember) => isEdited(row, edit)
    const shown = rows.value.find(isHis)
    underWay.push(monthEdit)
    try {
      const isSaved = await saveTarget(
        edit.userId,
        monthEdit.month,
        edit.typed,
        // Somebody who was moved to another department meanwhile keeps what the table shows.
        async ask => ((await ask('getTargetList', query))?.find(isHis) ?? shown)?.data,
      )
      // The values are stored: they stay in the table until it has been read again.
      if (isSaved) members.data &&= withEdit(members.data, monthEdit)
    } catch (error) {
      if (failureOf(error) === 'failed') unsaved.set(`${monthEdit.month} ${edit.userId}`, edit.typed)
    } finally {
      underWay.splice(underWay.indexOf(monthEdit), 1)
    }
  }
  /** What was typed for a member and not saved stands in his sheet once more. */
  function takeUnsaved({ id }: TargetMember): TypedTotals {
    const key = `${chosenMonth()} ${id}`
    const typed = unsaved.get(key) ?? {}
    unsaved.delete(key)
    return typed
  }

  return { rows, save, takeUnsaved }
}

import { computed, reactive } from 'vue'
import { useLoad } from '@/flows/load'
import type { InstructionGroup } from '@/store/records/tasks'
import { InstructionGroupName } from '@/utils/task-codes'

export type InstructionRow = NonNullable<InstructionGroup['instruction_list']>[number] & {
  checked: boolean
  /** How often it is asked for. */
  mount: number
}

export interface InstructionSection {
  /** The id of the server's group, when it has sent one. */
  id?: number
  name: string
  rows: InstructionRow[]
}

/** The system's instructions, then the company's own, none of them chosen. Other groups are left out. */
export const sectionsOf = (groups: InstructionGroup[]): InstructionSection[] =>
  [InstructionGroupName.system, InstructionGroupName.custom].map(name => {
    const group = groups.find(group => group.name === name)
    const rows = group?.instruction_list?.map(item => ({ ...item, checked: false, mount: 1 })) ?? []
    return { id: group?.id, name, rows }
  })

/** The company's instructions and those that the user has ticked. Each load begins the choice anew. */
export function useInstructionChoice() {
  const sections = useLoad(async ask => reactive(sectionsOf(await ask('getInstructionGetList'))))
  const chosen = computed(() => sections.data?.flatMap(({ rows }) => rows.filter(row => row.checked)) ?? [])
  const untick = (row: InstructionRow) => void (row.checked = false)
  return { sections, chosen, untick, clear: () => chosen.value.forEach(untick) }
}

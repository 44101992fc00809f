import { shallowRef } from 'vue'
import { useDepartmentPick } from '@/flows/department'
import type { Named } from '@/store/records/common'

/** The department to which a list or a report is narrowed; none at first. */
export function useDepartmentChoice() {
  const askForDepartments = useDepartmentPick()
  const department = shallowRef<Named>()

  async function pickDepartment(): Promise<void> {
    const [picked] = (await askForDepartments({ departmentId: department.value?.id })) ?? []
    if (picked) department.value = picked
  }
  return { department, pickDepartment }
}

import { shallowRef } from 'vue'
import { departmentPlace, usePick } from '@/flows/pick'
import type { Named } from '@/store/records/common'

/** The department to which a list or a report is narrowed; none at first. */
export function useDepartmentChoice() {
  const pick = usePick()
  const department = shallowRef<Named>()

  async function pickDepartment(): Promise<void> {
    const picked = await pick(departmentPlace, '', {
      url: '/sub-packages/my/pages/select-department',
      data: { departmentId: department.value?.id },
    })
    if (picked && !Array.isArray(picked)) department.value = picked
  }
  return { department, pickDepartment }
}

import type { DepartmentNode } from '@/store/records/account'
import { departmentPlace, usePick } from './pick'

interface DepartmentQuestion {
  /** Ticked when the picker opens; several are joined by commas. */
  departmentId?: number | string
  /** Several can be chosen. */
  isCheckBox?: boolean
  /** The choice is where a person or a department will belong. */
  type?: 'superior'
}

/** Asks the department picker. A single choice is a list of one; `undefined` when the user just went back. */
export function useDepartmentPick() {
  const pick = usePick()
  return async (question: DepartmentQuestion): Promise<DepartmentNode[] | undefined> => {
    const url = '/sub-packages/my/pages/select-department'
    const picked = await pick(departmentPlace, '', { url, data: { ...question } })
    return picked ? [picked].flat() : undefined
  }
}

/*
 * Opens the pages on which department, roles and superior are chosen, and writes each answer into
 * the staff form. The form is read anew at each call, so a choice starts from its present state.
 * Leaving a page without an answer changes nothing.
 */
import { useDepartmentPick } from '@/flows/department'
import { contactsPlace, rolePlace, usePick } from '@/flows/pick'
import type { StaffForm } from './staff'

/** The choices of the staff form that are made on pages of their own. */
export function useStaffPicks(staff: { form: StaffForm }, id: string) {
  const pick = usePick()
  const askForDepartments = useDepartmentPick()
  return {
    async pickDepartment(): Promise<void> {
      const [present] = staff.form.department_ids
      const [picked] = (await askForDepartments({ type: 'superior', departmentId: present })) ?? []
      // Who confirms the department that he sees keeps the person's other ones too.
      if (!picked || picked.id === present) return
      // Id and name are replaced together, as the two lists belong to each other by position.
      staff.form.department_ids = [picked.id]
      staff.form.department_name = [picked.name]
    },
    async pickRoles(): Promise<void> {
      const roles = await pick(rolePlace, [], {
        url: '/sub-packages/my/pages/select-role',
        data: { id: staff.form.role.map(role => role.id), type: 'multiple' },
      })
      // An empty choice is ignored as well, so the roles can be exchanged here but not all
      // removed.
      if (roles?.length) staff.form.role = roles
    },
    async pickSuperior(): Promise<void> {
      const [superior] = staff.form.superior_user_ids
      // Without a superior, the empty text is handed over instead of a person.
      const present = superior ? { id: superior, name: staff.form.superior_name[0] ?? '' } : ''
      const picked = await pick(contactsPlace, present, {
        url: '/sub-packages/my/pages/select-contacts',
        data: { excludeId: id },
      })
      // The picker's answer may be a list; only a single person is accepted.
      if (!picked || Array.isArray(picked)) return
      staff.form.superior_user_ids = [picked.id]
      staff.form.superior_name = [picked.name]
    },
  }
}

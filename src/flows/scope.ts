import { computed } from 'vue'
import { commit, signedIn, state } from '@/store'
import type { Contact } from '@/store/modules/my'
import { isAdmin, isLeader } from '@/utils/rights'
import { contactsPlace, usePick } from './pick'

/** Pickers hand over people and departments in one list; only a department has a place in the tree. */
export const isDepartment = (contact: Contact) => !contact.department_ids?.length && 'p_ids' in contact

/** Whose figures are shown: of the chosen people and departments, else those that the user's own place gives him. */
export function checkIdentity(chosen: Contact[] | '') {
  if (!chosen || !chosen.length) return { names: ownNames(), ids: [], deptIds: [], isWhole: false }
  const departments = chosen.filter(isDepartment)
  return {
    names: chosen.map(({ name }) => name),
    ids: chosen.filter(contact => !isDepartment(contact)).map(({ id }) => id),
    deptIds: departments.map(({ id }) => id),
    /** The company itself covers everybody. */
    isWhole: departments.some(({ p_ids }) => Number(p_ids) === 0),
  }
}

function ownNames(): string[] {
  const { is_manage, user } = signedIn.value
  if (isAdmin()) return ['全部']
  if (Number(is_manage) === 2) return [user.nickname]
  return user.department_name ?? ['下属']
}

/** The briefing's people and departments as the server takes them. */
export function scopeFields() {
  const { ids, deptIds, isWhole } = checkIdentity(state.my.briefingContacts)
  return isWhole ? { userIds: '', deptIds: '' } : { userIds: ids.join(), deptIds: deptIds.join() }
}

/** The people and departments whose figures the data briefing shows, on every page that shows it. */
export function useScope() {
  const pick = usePick()
  return {
    identity: computed(() => {
      const identity = checkIdentity(state.my.briefingContacts)
      // Of the whole company a manager sees what his place gives him.
      return identity.isWhole && !isAdmin() ? { ...identity, names: ownNames() } : identity
    }),
    canChoose: computed(isLeader),
    /** Answers whether the user has chosen; a manager is offered his own departments. */
    async choose(): Promise<boolean> {
      const dep = isAdmin() ? [] : (signedIn.value.user.department_ids ?? [])
      const picked = await pick(contactsPlace, state.my.briefingContacts, {
        url: '/sub-packages/my/pages/select-department-contacts',
        data: { type: 'checkbox', filterFlag: !isAdmin(), dep },
      })
      if (!Array.isArray(picked)) return false
      commit('setBriefingContacts', picked)
      return true
    },
  }
}

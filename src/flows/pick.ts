import { toRaw } from 'vue'
import { isPageBelowAsleep, onLoad, onShow, onUnload } from '@/platform/pages'
import { commit, state } from '@/store'
import { navigate, navigateBack, type NavigateOptions } from '@/utils/navigation'

/** Where a picker page puts what was picked. */
export interface PickPlace<T> {
  /** Puts the present choice where the picker looks for it. */
  hand(present: T): void
  read(): T
  clear(): void
}

export const contactsPlace: PickPlace<typeof state.my.selectedContacts> = {
  hand: present => commit('setSelectedContacts', present),
  read: () => state.my.selectedContacts,
  clear: () => commit('clearSelectedContacts'),
}
export const departmentPlace: PickPlace<typeof state.my.selectedDepartment> = {
  hand: present => commit('setSelectedDepartment', present),
  read: () => state.my.selectedDepartment,
  clear: () => commit('clearSelectedDepartment'),
}
export const rolePlace: PickPlace<typeof state.my.selectedRole> = {
  hand: present => commit('setSelectedRole', present),
  read: () => state.my.selectedRole,
  clear: () => commit('clearSelectedRole'),
}

/**
 * Asks another page for a choice. What the user confirms there comes back once, to the page that asked, when it
 * shows again; nothing comes when he goes back without confirming.
 *
 *   const pick = usePick()
 *   const person = await pick(contactsPlace, present, { url: '/sub-packages/my/pages/select-contacts' })
 */
export function usePick() {
  let finish: ((isThere: boolean) => void) | undefined
  onShow(() => finish?.(true))
  // Whoever leaves for good from within the picker leaves no choice behind that another page could take.
  onUnload(() => finish?.(false))
  return <T>(place: PickPlace<T>, present: T, page: NavigateOptions): Promise<T | undefined> =>
    new Promise(resolve => {
      // Of several quick taps only the last one opens its picker.
      finish?.(true)
      place.hand(present)
      const handed = toRaw(place.read())
      finish = isThere => {
        finish = undefined
        const picked = toRaw(place.read())
        place.clear()
        if (isThere) resolve(picked === handed ? undefined : picked)
      }
      navigate(page)
    })
}

/** For a picker: after a reload the page that asked begins anew and takes no answer, so the picker gives way to it. */
export function backWhenForgotten(): void {
  onLoad(() => {
    if (isPageBelowAsleep()) navigateBack()
  })
}

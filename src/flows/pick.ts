import { toRaw } from 'vue'
import { emit, hasListener, off, once } from '@/platform/events'
import { isPageBelowAsleep, onEnter, onLoad, onUnload, usePage } from '@/platform/pages'
import { shellPages } from '@/platform/pages/shell'
import { commit, state } from '@/store'
import type { ContractRecord } from '@/store/records/contracts'
import type { CustomerRecord } from '@/store/records/customers'
import type { PartnerRecord } from '@/store/records/sources'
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
export const communityPlace: PickPlace<typeof state.clues.community> = {
  hand: present => commit('setCommunity', present),
  read: () => state.clues.community,
  clear: () => commit('setCommunity', {}),
}

/** The name under which a page hands a `T` to the page below it. */
interface PickEvent<T> {
  name: string
  /** Never set: it carries the type of the answer. */
  answer?: T
}

export const pickEvent = <T>(name: string): PickEvent<T> => ({ name })

export const clientInfo = pickEvent<CustomerRecord>('clientInfo')
export const contractInfo = pickEvent<ContractRecord>('contractInfo')
export const partner = pickEvent<PartnerRecord>('partner')

/** Several pages of the stack may wait for the same kind of answer; each hears its own. */
const addressed = (event: PickEvent<unknown>, asker?: { id: number }) => `${event.name}@${asker?.id}`

/** Starts to wait for a choice; what it answers stops the wait and tells what was picked. */
type Waiting<T> = () => () => T | undefined

/** What each place held when a pick last cleared it: a page further down must not take that for its answer. */
const cleared = new WeakMap<object, unknown>()

const waitAtPlace =
  <T>(place: PickPlace<T>, present: T): Waiting<T> =>
  () => {
    place.hand(present)
    const handed = toRaw(place.read())
    return () => {
      const picked = toRaw(place.read())
      const isChoice = picked !== handed && picked !== cleared.get(place)
      place.clear()
      cleared.set(place, toRaw(place.read()))
      return isChoice ? picked : undefined
    }
  }

const waitForEvent =
  <T>(name: string): Waiting<T> =>
  () => {
    let picked: T | undefined
    once<T>(name, answer => (picked = answer))
    return () => {
      off(name)
      return picked
    }
  }

/**
 * Asks another page for a choice. What the user confirms there comes back once, to the page that asked, when it
 * shows again; nothing comes when he goes back without confirming.
 *
 *   const pick = usePick()
 *   const person = await pick(contactsPlace, present, { url: '/sub-packages/my/pages/select-contacts' })
 *   const customer = await pick(clientInfo, { url: '/sub-packages/contract/pages/contract/contract-related' })
 */
export function usePick() {
  const asker = usePage()
  let finish: ((isThere: boolean) => void) | undefined
  onEnter(() => finish?.(true))
  // Whoever leaves for good from within the picker leaves no choice behind that another page could take.
  onUnload(() => finish?.(false))

  const open = <T>(picker: NavigateOptions, wait: Waiting<T>) =>
    new Promise<T | undefined>(resolve => {
      // Of several quick taps only the last one opens its picker.
      finish?.(true)
      const stop = wait()
      finish = isThere => {
        finish = undefined
        const picked = stop()
        if (isThere) resolve(picked)
      }
      navigate(picker)
    })

  function pick<T>(event: PickEvent<T>, picker: NavigateOptions): Promise<T | undefined>
  function pick<T>(place: PickPlace<T>, present: T, picker: NavigateOptions): Promise<T | undefined>
  function pick<T>(...wish: [PickEvent<T>, NavigateOptions] | [PickPlace<T>, T, NavigateOptions]) {
    return wish.length === 2
      ? open(wish[1], waitForEvent<T>(addressed(wish[0], asker)))
      : open(wish[2], waitAtPlace(wish[0], wish[1]))
  }
  return pick
}

/** For a page that answers a pick by an event. */
export function useAnswer<T>(event: PickEvent<T>) {
  const own = usePage()
  const place = shellPages.stack.findIndex(page => page.id === own?.id)
  const name = addressed(event, shellPages.stack[place - 1])
  return {
    /** Whether the page below has opened this one for an answer. */
    isAsked: hasListener(name),
    /** Hands the choice to the page below and goes back to it, unless the user has left already. */
    give(choice: T): void {
      if (!own?.onTop.value) return
      emit(name, choice)
      navigateBack()
    },
  }
}

/** For a picker: after a reload the page that asked begins anew and takes no answer, so the picker gives way to it. */
export function backWhenForgotten(): void {
  onLoad(() => {
    if (isPageBelowAsleep()) navigateBack()
  })
}

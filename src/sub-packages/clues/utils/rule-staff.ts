import { contactsPlace, usePick } from '@/flows/pick'
import type { Named } from '@/store/records/common'

export const namesOf = (people: readonly Named[] = []): string => people.map(({ name }) => name).join()
export const idsOf = (rows: readonly Named[] = []): number[] => rows.map(({ id }) => id)

/** Asks for the people of a rule, with the present ones ticked; answers nothing when the user just goes back. */
export function useStaffPick() {
  const pick = usePick()
  return async (present: readonly Named[]): Promise<Named[] | undefined> => {
    const picked = await pick(contactsPlace, [...present], {
      url: '/sub-packages/my/pages/select-contacts',
      data: { type: 'checkbox' },
    })
    return Array.isArray(picked) ? picked : undefined
  }
}

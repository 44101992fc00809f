import type { PickPlace } from '@/flows/pick'
import { commit, state } from '@/store'
import type { VisitedPerson } from '@/store/records/attendance'

/** Where the picker puts the customer or lead of a visit. */
export const visitedPlace: PickPlace<Partial<VisitedPerson>> = {
  hand: present => commit('setCluesOrClient', present),
  read: () => state.signIn.cluesOrClient,
  clear: () => commit('clearCluesOrClient'),
}

/** A row of the picker: `title` is the name, and `name` the name with the id, which tells namesakes apart. */
export interface VisitedRow extends VisitedPerson {
  wechat?: string
  address?: string
}

export const phoneOf = ({ phone, mobile }: Partial<VisitedPerson>): string => phone || mobile || ''

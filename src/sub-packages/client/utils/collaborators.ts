import type { Collaborator as Person } from '@/components/collaborators/collaborator'
import type { Collaborator } from '@/store/records/customers'

/** A customer's collaborators under the names that the faces and the picker know. */
export const asPeople = (list: readonly Collaborator[]): Person[] =>
  list.map(({ user_id, user_name, user_avatar }) => ({ user_id, name: user_name, picture: user_avatar }))

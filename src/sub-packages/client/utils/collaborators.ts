import type { Collaborator as Person } from '@/components/collaborators/collaborator'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import type { Collaborator } from '@/store/records/customers'

/** A customer's collaborators under the names that the faces and the picker know. */
export const asPeople = (list: readonly Collaborator[] = []): Person[] =>
  list.map(({ user_id, user_name, user_avatar }) => ({ user_id, name: user_name, picture: user_avatar }))

/** Who works on the customer that the page's query names. */
export function useTeam() {
  const { id } = useQuery({ id: Number })
  const team = useLoad(async ask => {
    const [customer, list] = await Promise.all([
      ask('getClientDetail', { id }),
      ask('customCooperationListAPI', { customerId: id }),
    ])
    return { followerId: customer.follow_id, current: asPeople(list) }
  })
  return { id, team }
}

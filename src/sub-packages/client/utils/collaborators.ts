import { computed } from 'vue'
import type { Collaborator as Person } from '@/components/collaborators/collaborator'
import { useLoad } from '@/flows/load'
import { usePage } from '@/platform/pages'
import type { Collaborator } from '@/store/records/customers'
import { navigate } from '@/utils/navigation'
import { onceASecond } from '@/utils/once-a-second'

/** A customer's collaborators under the names that the faces and the picker know. */
export const asPeople = (list: readonly Collaborator[]): Person[] =>
  list.map(({ user_id, user_name, user_avatar }) => ({ user_id, name: user_name, picture: user_avatar }))

/** The collaborators on a customer's page, and the way to the page that changes them. */
export function useCollaborators(customerId: number | undefined) {
  const page = usePage()
  const loaded = useLoad(ask => ask('customCooperationListAPI', { customerId }))
  let hasCome = Promise.resolve(false)
  const load = () => (hasCome = loaded.load())

  /** That page saves its choice as the whole set: opened with a missing or old list, it would drop people. */
  async function edit(): Promise<void> {
    const isInHand = (await hasCome) || (await load())
    if (!isInHand || !page?.onTop.value) return
    navigate({
      url: '/sub-packages/client/pages/client/add-collaborator',
      data: { id: customerId, cooperationList: loaded.data },
    })
  }

  return { list: computed(() => loaded.data), load, edit: onceASecond(edit) }
}

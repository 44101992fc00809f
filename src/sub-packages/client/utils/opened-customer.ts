import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { commit } from '@/store'
import { useCollaborators } from './collaborators'

/** The customer that the page's query names, with his latest news and his collaborators. */
export function useOpenedCustomer() {
  const { id } = useQuery({ id: Number })
  const customer = useLoad(async ask => {
    if (!id) return undefined
    const record = await ask('getClientDetail', { id })
    commit('setCluesDetail', record)
    return record
  })
  const news = useLoad(
    async ask => (await ask('getDynamicList', { id, size: 3 })).dynamic_list,
    ({ list }) => !list.length,
  )
  const collaborators = useCollaborators(id)

  function load(): void {
    void customer.load()
    if (!id) return
    void news.load()
    void collaborators.load()
  }

  return { id, customer, news, collaborators, load }
}

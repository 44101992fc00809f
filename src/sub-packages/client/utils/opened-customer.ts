import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'

/** The customer that the page's query names, with his latest news and his collaborators. */
export function useOpenedCustomer() {
  const { id } = useQuery({ id: Number })
  const customer = useLoad(async ask => (id ? ask('getClientDetail', { id }) : undefined))
  const news = useLoad(
    async ask => (await ask('getDynamicList', { id, size: 3 })).dynamic_list,
    ({ list }) => !list.length,
  )
  const collaborators = useLoad(ask => ask('customCooperationListAPI', { customerId: id }))

  function load(): void {
    void customer.load()
    if (!id) return
    void news.load()
    void collaborators.load()
  }

  return { id, customer, news, collaborators, load }
}

import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'

/** The customer that the page's query names, with his latest news and his collaborators. */
export function useOpenedCustomer() {
  const { id } = useQuery({ id: Number })
  const customer = useLoad(async ask => (id ? ask('getClientDetail', { id }) : undefined))
  const news = useLoad(
    async ask => (await ask('getDynamicList', { id, size: 3 })).dynamic_list,
    news => !news?.list?.length,
  )
  const collaborators = useLoad(ask => ask('customCooperationListAPI', { customerId: id }))
  const parts = id ? [customer, news, collaborators] : [customer]
  parts.forEach(part => part.keepFresh())

  return { id, customer, news, collaborators, parts }
}

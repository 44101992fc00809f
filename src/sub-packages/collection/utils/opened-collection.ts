import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'

/** The collection that the page's query names. */
export function useOpenedCollection() {
  const { id } = useQuery({ id: 0 })
  return useLoad(ask => ask('getMallDetail', { id }))
}

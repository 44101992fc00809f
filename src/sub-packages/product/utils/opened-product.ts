import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'

/** The product that the page's query names. */
export function useOpenedProduct() {
  const { id } = useQuery({ id: Number })
  return useLoad(ask => ask('getSupplierProductDetail', { id }))
}

import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'

/** The flow that the page's query names. */
export function useOpenedFlow() {
  const { id } = useQuery({ id: Number })
  return useLoad(async ask => (id ? ask('depositDetail', { id }) : undefined))
}

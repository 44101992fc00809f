import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { withShortTimes } from './run-detail'

/** The run that the page's query names. */
export function useOpenedRun() {
  const { id } = useQuery({ id: 0 })
  return useLoad(async ask => withShortTimes(await ask('getApproveDetail', { id })))
}

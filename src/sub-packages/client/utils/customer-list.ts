import { shallowRef } from 'vue'
import { usePagedList } from '@/flows/paged-list'
import { dispatch } from '@/store'
import { firstMode } from './list-mode'
import { firstListParam } from './list-param'

/** The customer list, with whose customers it shows and what it is asked for. */
export function useCustomerList() {
  const mode = shallowRef(firstMode())
  const listParam = shallowRef(firstListParam)
  const list = usePagedList({
    query: () => ({ ...listParam.value, data_type: mode.value.type }),
    ask: query => dispatch('getClientPageList', query),
    size: 10,
    tellsEnd: true,
  })
  return { mode, listParam, list }
}

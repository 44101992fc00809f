import { ref } from 'vue'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { ListType } from '@/utils/clue-codes'
import { useClueHistory } from './clue-history'

/** The lead that the page's query names, with what its tabs show. */
export function useOpenedClue() {
  const { id, listType: openedAs } = useQuery({ id: Number, listType: ListType.mine as number })
  /** In which role the user sees the lead; it changes when he gives the lead away. */
  const listType = ref(openedAs)
  const clue = useLoad(ask => ask('getDetail', { id, listType: listType.value }))
  const history = useClueHistory(id)

  function load(): void {
    void clue.load()
    void history.tagCounts.load()
    history.load()
  }

  return { id, listType, clue, history, load }
}

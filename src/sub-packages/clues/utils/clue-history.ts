import { ref } from 'vue'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { dispatch } from '@/store'
import { debounce } from '@/utils/timing'

export const Tab = { followUps: 0, information: 1, log: 2 } as const
export type ClueHistory = ReturnType<typeof useClueHistory>

const PAGE_SIZE = 10000

/** What the tabs of a lead's page show. It needs only the id, so it is read beside the lead and not after it. */
export function useClueHistory(clueId: number | undefined) {
  const tab = ref<number>(Tab.followUps)
  const tagId = ref<number>()

  const tagCounts = useLoad(ask => ask('getTagList', { clueId }))
  const followUps = usePagedList({
    query: () => ({ clueId, tagId: tagId.value }),
    ask: query => dispatch('getCommunicationList', query),
    size: PAGE_SIZE,
    isShown: () => tab.value === Tab.followUps,
  })
  const log = usePagedList({
    query: () => ({ id: clueId }),
    ask: query => dispatch('getLogList', query),
    size: PAGE_SIZE,
    isShown: () => tab.value === Tab.log,
  })

  function load(): void {
    if (tab.value === Tab.followUps) void followUps.load()
    if (tab.value === Tab.log) void log.load()
  }

  function showTab(index: number): void {
    tab.value = index
    load()
  }

  const filterSoon = debounce(() => followUps.renew(), 500)
  /** A second tap on the chosen tag shows all follow-ups again. */
  function toggleTag(id: number): void {
    tagId.value = tagId.value === id ? undefined : id
    filterSoon()
  }

  return { tab, tagId, tagCounts, followUps, log, load, showTab, toggleTag }
}

/*
 * Keeps every choice above the contract list in one reactive object, `chosen`, from which the
 * list's query is built. Choices that take effect go through `choose`, which writes them there and
 * then renews the list. New list data makes the tab counts load again, so the counts follow the
 * list. The filter panel works on a draft of its own, `panel`, which reaches `chosen` when it is
 * confirmed.
 */
import { computed, reactive, watch } from 'vue'
import { allSorts, type CustomerSort } from '@/components/customer-filter/filters'
import { anyTime } from '@/components/time-custom-range/periods'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { useQuery } from '@/flows/query'
import { dispatch } from '@/store'
import type { Named } from '@/store/records/common'
import type { ContractTab } from '@/store/records/contracts'
import { isLeader, todoAuth } from '@/utils/rights'

/** What the filter panel holds; it takes effect when it is confirmed. */
export interface ContractFilter {
  community?: Named
  stage?: number
  signer?: Named
  signDay: string
  minMoney: string
  maxMoney: string
}

const blankFilter = (): ContractFilter => ({ signDay: '', minMoney: '', maxMoney: '' })

const ownContracts = { title: '我的合同', value: 1 }
const teamContracts = { title: '团队合同', value: 2 }

/**
 * These stand in until the server's counts arrive. Their ids run from 1 because the list's query
 * takes its status from the tab: with index 0 and no counts yet it asks for status 1.
 */
const tabsBeforeCounting: ContractTab[] = ['生效', '审批中', '无效', '草稿'].map((name, place) => ({
  id: place + 1,
  name,
  num: 0,
  day_num: 0,
}))

/** The contract list with all that the user can choose above it. */
export function useContractList() {
  const wantedModule = useQuery({ type: 1 }).type
  const modules = isLeader() || todoAuth('contract_data') ? [ownContracts, teamContracts] : [ownContracts]
  // A module that is not on offer falls back to the user's own contracts: type 2 finds nothing in
  // `modules` for a user who is no leader and lacks the right.
  const chosen = reactive({
    module: modules.find(({ value }) => value === wantedModule) ?? ownContracts,
    tabIndex: 0,
    sort: allSorts[0]!,
    filter: undefined as ContractFilter | undefined,
    /** Needs no confirming: it takes effect with the next load. */
    updated: anyTime(),
  })
  const isFiltered = computed(() => !!(chosen.filter || chosen.updated.timeType || chosen.updated.timeRange))
  const panel = reactive({ tabIndex: 0, filter: blankFilter() })

  const counts = useLoad(ask => ask('getContractStat', { dataType: chosen.module.value }))
  const tabs = computed((): ContractTab[] => counts.data?.stat_list ?? tabsBeforeCounting)

  const list = usePagedList({
    query: () => ({
      data_type: chosen.module.value,
      status: tabs.value[chosen.tabIndex]?.id,
      ...chosen.sort.order,
      garden_id: chosen.filter?.community?.id,
      type: chosen.filter?.stage,
      sign_id: chosen.filter?.signer?.id,
      sign_at: chosen.filter?.signDay,
      money_mini: chosen.filter?.minMoney,
      money_max: chosen.filter?.maxMoney,
      updated_time_type: chosen.updated.timeType,
      updated_time_range: chosen.updated.timeRange,
    }),
    ask: query => dispatch('getMallGetListContract', query),
    size: 10,
    tellsEnd: true,
  })
  // The getter compares `list.data` by reference, so the counts reload when the data is replaced,
  // not when something inside the same object changes.
  watch(
    () => list.data,
    () => void counts.load(),
  )

  // The choice must be written before the list is renewed, since the query reads `chosen`. A key
  // given as undefined is assigned too, which is how `resetFilter` clears the filter.
  function choose(choice: Partial<typeof chosen>): void {
    Object.assign(chosen, choice)
    void list.renew()
  }

  /** Only the first tab has stages, so a stage never outlives a change of the tab. */
  function markTab(index: number): void {
    // Starts no load itself. On its own it leaves `chosen.tabIndex` alone until the panel is
    // confirmed.
    panel.tabIndex = index
    panel.filter.stage = undefined
    if (chosen.filter) chosen.filter.stage = undefined
  }

  return {
    modules,
    chosen,
    isFiltered,
    panel,
    tabs,
    list,
    markTab,
    chooseModule: (module: typeof ownContracts) => choose({ module }),
    chooseSort: (sort: CustomerSort) => choose({ sort }),
    chooseTab(tabIndex: number): void {
      // Marking comes first, so that the old stage is gone before the list is renewed.
      markTab(tabIndex)
      choose({ tabIndex })
    },
    // The copy keeps later typing in the panel out of the confirmed filter. Tab and filter go in
    // together and cost one load.
    confirmFilter: () => choose({ tabIndex: panel.tabIndex, filter: { ...panel.filter } }),
    resetFilter(): void {
      // The tab stays as it is, in the panel and in the list.
      panel.filter = blankFilter()
      choose({ filter: undefined, updated: anyTime() })
    },
  }
}

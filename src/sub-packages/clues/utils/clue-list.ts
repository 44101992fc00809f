/*
 * Drives the lead list: one reactive `view` holds the module, status, filters and sort order, and
 * the requests for cards and counts read it when they are made. Changes therefore go into `view`
 * first, and the list is renewed after. The page opens on the module that its link names, else on
 * the one remembered in storage, else on a default by the user's role. Entering another module
 * resets part of the filters, renews the counts and remembers the module.
 */
import { computed, reactive } from 'vue'
import { useLoad } from '@/flows/load'
import { ownData } from '@/flows/own-data'
import { usePagedList } from '@/flows/paged-list'
import { enterLinkedCompany } from '@/flows/push-link'
import { useQuery } from '@/flows/query'
import { onLoad } from '@/platform/pages'
import { commit, dispatch, state } from '@/store'
import { ListType, SystemTagType } from '@/utils/clue-codes'
import { isLeader } from '@/utils/rights'
import {
  blankFieldFilter,
  blankTagFilter,
  fieldQuery,
  narrows,
  NEWEST_FIRST,
  SOONEST_RECYCLED_FIRST,
  stageChoices,
  tagQuery,
} from './clue-filter'
import { clueModule, openingStatus, type ClueModule } from './clue-lists'

export type Panel = 'fields' | 'sort' | 'tags'
export type ClueList = ReturnType<typeof useClueList>

export const filterPanels: Panel[] = ['fields', 'tags']

const lastModule = ownData<ClueModule>('clueStrategy')

/** What the lead list is asked for, its rows and counts, and the choices that its panels offer. */
export function useClueList() {
  const entering = enterLinkedCompany()
  // Any `sortType` in the link, whatever its value, opens the list with the soonest recycled
  // first.
  const link = useQuery({ type: Number, title: '', sortType: '' })

  function opening() {
    const module = link.type
      ? { type: link.type, title: link.title || clueModule(link.type).title }
      : (lastModule.read() ?? clueModule(isLeader() ? ListType.team : ListType.mine))
    const { currentListType, cluesDetail } = state.clues
    // The lead last seen decides the opening tab only when no link names a list; a link opens on
    // the list's first tab.
    const lastSeen = !link.type && currentListType ? cluesDetail : undefined
    return { module, status: openingStatus(module.type, lastSeen) }
  }

  const view = reactive({
    ...opening(),
    fields: blankFieldFilter(),
    tags: blankTagFilter(),
    sortType: link.sortType ? SOONEST_RECYCLED_FIRST : NEWEST_FIRST,
    /** The panel that is open or was confirmed last: its choice doesn't go along into another module. */
    lastPanel: undefined as Panel | undefined,
    typeIds: computed(() => state.clues.cluesTypeList.map(Number)),
  })
  // Whether a panel's choice differs from the blank one. Regions [0, 0, 0] become '' in the query
  // and so don't count as a filter.
  const inUse = reactive({
    fields: computed(() => narrows(fieldQuery(view.fields))),
    sort: computed(() => view.sortType !== NEWEST_FIRST),
    tags: computed(() => narrows(tagQuery(view.tags))),
  })

  const counts = useLoad(ask => ask('getListStat', { listType: view.module.type }))
  const reminders = useLoad(ask => ask('getPersonStat'))
  const choices = {
    types: useLoad(ask => ask('getClueTypeList', { listType: view.module.type })),
    stages: useLoad(async ask =>
      stageChoices(await ask('getSystemTagList', { listType: 1, type: SystemTagType.stage })),
    ),
    tagGroups: useLoad(ask => ask('getCpTagList', { type: 1 })),
  }
  const cards = usePagedList({
    query: () => ({
      listType: view.module.type,
      status: view.status,
      type: view.typeIds.join(','),
      sortType: view.sortType,
      ...fieldQuery(view.fields),
      ...tagQuery(view.tags),
    }),
    ask: query => dispatch('getCluePageList', query),
    size: 10,
    tellsEnd: true,
    // Only the counts are waited for; choices that failed earlier are asked for again beside them.
    refresh() {
      retryChoices()
      return counts.load()
    },
  })

  // Choices that have arrived or are on their way are left alone.
  function retryChoices(): void {
    for (const choice of Object.values(choices)) if (choice.state === 'failed') void choice.load()
  }

  const figures = [counts, reminders]
  for (const figure of figures) figure.keepFresh()
  // Leaves out the figures, which `load` below asks for itself.
  const loadRest = () => [cards, ...Object.values(choices)].forEach(part => void part.load())
  function reload(): void {
    void cards.load()
    void counts.load()
    retryChoices()
  }

  function rememberModule(): void {
    // The store and the storage each get a copy, so neither shares the reactive object of the
    // view.
    commit('changeModule', { ...view.module })
    lastModule.write({ ...view.module })
  }

  // 'sort' and undefined clear nothing, so the sort order stays when the module changes.
  function clear(panel: Panel | undefined): void {
    if (panel === 'fields') view.fields = blankFieldFilter()
    if (panel === 'tags') view.tags = blankTagFilter()
  }

  /** Shows the list from its beginning, with some of what it is asked for changed. */
  function show(change: Partial<Omit<typeof view, 'typeIds'>> = {}): void {
    // The change must be in the view before the cards are renewed, since their query is built from
    // it.
    Object.assign(view, change)
    void cards.renew()
  }

  onLoad(() => {
    loadRest()
    // A switch of the company empties the store and the storage.
    void entering.then(rememberModule)
  })

  return {
    view,
    inUse,
    cards,
    counts,
    choices,
    load(): void {
      for (const figure of figures) void figure.load()
      loadRest()
    },
    reload,
    retryChoices,
    show,
    enter(module: ClueModule): void {
      // Choosing the current module again only reloads it, with status, filters and sort order as
      // they are.
      if (module.type === view.module.type) return reload()
      // If the tags were confirmed last, they are cleared while the field filter goes along,
      // except into the related leads, where both go.
      clear(view.lastPanel)
      // No filter goes along into a list in which the user could neither see nor undo it.
      if (module.type === ListType.related) filterPanels.forEach(clear)
      // Copies the filter without `userTypes`; the rest of it stays in use among the team's leads.
      if (module.type === ListType.team) view.fields = { ...view.fields, userTypes: [] }
      show({ module, status: openingStatus(module.type), lastPanel: undefined })
      // Comes after `show`, because the counts are asked for by the module type that `show` has
      // just set.
      void counts.renew()
      rememberModule()
    },
    // Clears all the given panels first, so the list is renewed once however many there are.
    reset(...panels: Panel[]): void {
      panels.forEach(clear)
      show({ lastPanel: undefined })
    },
  }
}

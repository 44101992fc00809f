import { computed, reactive, ref, shallowRef } from 'vue'
import { useLoad, type LoadState } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { useStaffListing } from '@/flows/staff-listing'
import { dispatch } from '@/store'
import type { DepartmentNode } from '@/store/records/account'
import type { OrgNode, Person } from '../select-personnel/person'

/** A recent one brings his own way of assigning along, whichever tab is shown. */
export type Assignee = Person & { typeNum?: number }

/** Who was chosen, as the server takes it. */
export interface Assignment {
  assignType: number
  objId: number
}

/** What the picker shows on one of its tabs. */
interface AssigneeSource {
  tree: OrgNode[]
  people: Person[]
  state: LoadState
  start(): unknown
  retry(): unknown
  open(node: OrgNode): unknown
  search(text: string): unknown
}

interface Region extends OrgNode {
  /** 0 is the country, 3 a district. */
  level: number
  users: Person[]
  /** Missing until they have been loaded. */
  children?: Region[]
}

const DISTRICT = 3
const FOR_ASSIGNING = 3
const newCountry = (): Region => ({ id: 0, name: '全国', level: 0, users: [] })

/** The staff responsible for regions. A region's parts are loaded when it is first opened; `onGrown` tells of that. */
export function useRegionAssignees(onGrown: (regionId: number) => void): AssigneeSource {
  const country = ref(newCountry())
  const opened = shallowRef(country.value)
  const keyword = ref('')

  const found = useLoad<Person[]>(async ask => {
    if (keyword.value) return ask('getRegionPolicy', { keyword: keyword.value, listType: FOR_ASSIGNING })
    const region = opened.value
    if (region.level < DISTRICT && !region.children) {
      const parts = await ask('getRegionPolicy', {
        regionPid: region.id || undefined,
        listType: FOR_ASSIGNING,
      })
      region.children = (parts ?? []).map(({ id, name, users = [] }) => ({
        id,
        name,
        users,
        level: region.level + 1,
      }))
      onGrown(region.id)
    }
    return []
  })

  function show(region: Region, text = ''): void {
    opened.value = region
    keyword.value = text
    void found.renew()
  }

  function search(text = ''): void {
    country.value = newCountry()
    show(country.value, text)
  }

  return reactive({
    tree: computed(() => [country.value]),
    people: computed(() => (keyword.value ? found.data : opened.value.users) ?? []),
    state: computed(() => found.state),
    start: () => search(),
    retry: found.load,
    open: (node: OrgNode) => show(node as Region),
    search,
  })
}

export function useDownstreamCompanies(isShown: () => boolean) {
  let searchVal = ''
  const list = usePagedList({
    query: () => ({ searchVal }),
    ask: query => dispatch('downstreamListAPI', query),
    size: 10,
    isShown,
  })

  function search(text = ''): void {
    searchVal = text
    void list.renew()
  }

  const source: AssigneeSource = reactive({
    tree: [newCountry()],
    people: computed(() => list.rows),
    state: computed(() => list.state),
    start: () => search(),
    retry: list.load,
    open: () => search(),
    search,
  })
  return { source, list }
}

export function useAddressBook(): AssigneeSource {
  let hasSearched = false
  const listing = useStaffListing({ atCompany: () => (hasSearched ? 'everybody' : 'own') })
  const { organisation, staff } = listing
  return reactive({
    tree: listing.tree,
    people: listing.people,
    state: computed(() => (organisation.data ? staff.state : organisation.state)),
    start() {
      hasSearched = false
      // What was listed before the user went to another tab would stay until the tree is there again.
      if (organisation.data) listing.search('')
      else void listing.start()
    },
    retry: () => (organisation.data ? staff.load() : listing.start()),
    open(node: OrgNode) {
      hasSearched = false
      listing.open(node as DepartmentNode)
    },
    search(text: string) {
      hasSearched = true
      listing.search(text)
    },
  })
}

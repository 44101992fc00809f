import { computed, ref, shallowRef } from 'vue'
import { useLoad } from '@/flows/load'
import type { DepartmentNode } from '@/store/records/account'

interface Listing {
  /** Whom the company level lists: its own people, everybody, or nobody until a department is opened. */
  atCompany?: () => 'own' | 'everybody' | 'nobody'
  /** A search looks in the open department instead of in the whole company. */
  searchesHere?: boolean
  /** The end of a search leads back to the department that was open before it, not to the company. */
  returnsToDepartment?: boolean
}

/**
 * The people that a picker lists: those of the open department, or those that a search found. The last tap or
 * search wins, however slowly the earlier ones are answered.
 */
export function useStaffListing({
  atCompany = () => 'own',
  searchesHere = false,
  returnsToDepartment = false,
}: Listing = {}) {
  const whole = shallowRef<DepartmentNode[]>([])
  const asked = ref<{ departmentId: number | ''; searchVal: string }>()

  const organisation = useLoad(async ask => {
    whole.value = await ask('getDepartmentList')
    return whole.value
  })
  const staff = useLoad(async ask => {
    return (await ask('getAddressBook', { ...asked.value, noCache: true })).list ?? []
  })

  let openId: number | '' = ''

  function list(departmentId: number | '', searchVal = ''): void {
    if (!searchVal) openId = departmentId
    asked.value = { departmentId, searchVal }
    void staff.renew()
  }

  function openCompany(): void {
    const [company] = whole.value
    const listed = atCompany()
    if (!company || listed === 'nobody') asked.value = undefined
    else list(listed === 'everybody' ? '' : company.id)
  }

  function open(department: DepartmentNode): void {
    // A department that bears the company's name stands for all of it.
    const isCompany = department.name === whole.value[0]?.name
    list(isCompany && atCompany() === 'everybody' ? '' : department.id)
  }

  function search(text: string): void {
    if (searchesHere) list(asked.value?.departmentId ?? '', text)
    else if (text) list('', text)
    else if (returnsToDepartment) list(openId)
    else {
      // A picker that is given a new tree goes back to its top.
      whole.value = [...whole.value]
      openCompany()
    }
  }

  return {
    organisation,
    staff,
    open,
    search,
    /** Whether people are listed at all. */
    isListing: computed(() => asked.value !== undefined),
    people: computed(() => (asked.value ? (staff.data ?? []) : [])),
    /** While people of all departments are found, only the company stands above them. */
    tree: computed(() =>
      asked.value?.searchVal && !searchesHere && !returnsToDepartment
        ? whole.value.slice(0, 1).map(company => ({ ...company, children: [] }))
        : whole.value,
    ),
    start: async () => {
      const before = asked.value
      // A search that the user has begun while the departments were coming stays.
      if ((await organisation.load()) && asked.value === before) openCompany()
    },
  }
}

import { computed, ref, shallowRef } from 'vue'
import { useLoad } from '@/flows/load'
import { dispatch } from '@/store'
import type { DepartmentNode } from '@/store/records/account'

/**
 * The people that a picker lists: those of the open department, or those that a search found in the whole company.
 * The last tap or search wins, however slowly the earlier ones are answered. At first it is the company's own
 * people, unless they aren't to be listed.
 */
export function useStaffListing(listsCompany = () => true) {
  const whole = shallowRef<DepartmentNode[]>([])
  const asked = ref<{ departmentId: number | ''; searchVal: string }>()

  const organisation = useLoad(async ask => {
    whole.value = await ask(() => dispatch('getDepartmentList'))
    return whole.value
  })
  const staff = useLoad(async ask => {
    const reply = await ask(() => dispatch('getAddressBook', { ...asked.value, noCache: true }))
    return reply.data.list ?? []
  })

  function list(departmentId: number | '', searchVal = ''): void {
    asked.value = { departmentId, searchVal }
    void staff.renew()
  }

  function openCompany(): void {
    asked.value = undefined
    const [company] = whole.value
    if (company && listsCompany()) list(company.id)
  }

  return {
    organisation,
    staff,
    /** Whether people are listed at all. */
    isListing: computed(() => asked.value !== undefined),
    people: computed(() => (asked.value ? (staff.data ?? []) : [])),
    /** While a search shows people of all departments, only the company stands above them. */
    tree: computed(() =>
      asked.value?.searchVal
        ? whole.value.slice(0, 1).map(company => ({ ...company, children: [] }))
        : whole.value,
    ),
    start: async () => {
      if (await organisation.load()) openCompany()
    },
    open: (department: DepartmentNode) => list(department.id),
    search: (text: string) => (text ? list('', text) : openCompany()),
  }
}

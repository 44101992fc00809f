import { computed, ref, shallowReactive } from 'vue'
import { askToTheEnd, failureOf } from '@/flows/ask'
import { useLoad } from '@/flows/load'
import { dispatch } from '@/store'
import type { RegionPolicyNode } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import { retryWhenFree } from '@/utils/retry-when-free'
import { idsOf, namesOf } from './rule-staff'

/** The `listType` of a search that finds regions, not people. */
const FIND_REGIONS = 2

export interface RegionBranch extends RegionPolicyNode {
  /** The names of its staff. */
  value: string
  children?: RegionBranch[]
}

/** The regions with the staff responsible for them: as a tree that is loaded level by level, or as a search finds them. */
export function useRegionStaff() {
  const keyword = ref('')
  const provinces = useLoad(ask => ask('getRegionPolicy'))
  const found = useLoad(ask => ask('getRegionPolicy', { keyword: keyword.value, listType: FIND_REGIONS }))
  const partsOf = shallowReactive(new Map<number, RegionPolicyNode[]>())

  const branches = (regions?: RegionPolicyNode[]): RegionBranch[] | undefined =>
    regions?.map(region => ({
      ...region,
      value: namesOf(region.users),
      children: branches(partsOf.get(region.id)),
    }))

  /** Several regions may be unfolded while the first one loads: each waits for its turn. */
  async function loadParts(regionPid: number): Promise<void> {
    const reply = await retryWhenFree(() => dispatch('getRegionPolicy', { regionPid })).catch(
      error => void failureOf(error),
    )
    // Staff that were changed since must not be edited as they were.
    if (reply?.code === 0) partsOf.set(regionPid, reply.data)
    else partsOf.delete(regionPid)
  }

  function search(text: string): void {
    const before = keyword.value
    keyword.value = text.trim()
    if (keyword.value === before) return
    partsOf.clear()
    if (!keyword.value) void provinces.load()
    else void (before ? found.reload() : found.renew())
  }

  /** `regionIds` go from the province down. */
  async function setStaff(regionIds: number[], staff: Named[]): Promise<void> {
    await askToTheEnd('setRegionPolicy', { regionIds, userIds: idsOf(staff) }).catch(failureOf)
    // Also when the reply was lost: the staff may have been set.
    const above = regionIds.at(-2)
    await (keyword.value ? found.reload() : above ? loadParts(above) : provinces.reload())
  }

  const regions = computed(() => branches(provinces.data))
  return { keyword, provinces, found, regions, loadParts, search, setStaff }
}

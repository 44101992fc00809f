import { hideKeyboard } from '@/platform/system'
import type { CommunityRecord } from '@/store/records/clues'
import { communityPlace, usePick } from './pick'

/** Asks the community picker; with the three ids of a region it offers the communities that lie there. */
export function useCommunityPick() {
  const pick = usePick()
  return async ([provinceId, cityId, areaId]: readonly number[] = []): Promise<
    CommunityRecord | undefined
  > => {
    hideKeyboard()
    const url = '/sub-packages/clues/pages/clues/select-community'
    const picked = await pick(
      communityPlace,
      {},
      { url, data: provinceId ? { provinceId, cityId, areaId } : undefined },
    )
    return picked?.id ? { id: picked.id, name: picked.name ?? '', address: picked.address ?? '' } : undefined
  }
}

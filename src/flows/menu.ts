import { commit, state } from '@/store'
import type { CommonFunctions } from '@/store/modules/my'
import type { PermissionNode } from '@/store/records/account'
import { buildMenu } from '@/utils/menu'
import { ownData } from './own-data'

const savedCommon = ownData<Partial<CommonFunctions>>('userRightListCommon')
const savedTree = ownData<PermissionNode[]>('userRightList')

/** Keeps the menu with the common functions as the user has arranged them. */
export function saveMenu(): void {
  savedCommon.write(state.my.userRightListCommon)
  savedTree.write(state.my.userRightList)
}

/**
 * Puts the user's menu and rights into the store: as he has saved them, else from the server. Answers false when
 * the server doesn't give them; a lost network makes it fail.
 */
export async function loadMenu(): Promise<boolean> {
  const common = savedCommon.read()
  const tree = savedTree.read()
  if (!common?.children?.length || !Array.isArray(tree)) return buildMenu()
  commit('setUserRightListCommon', common as CommonFunctions)
  commit('setUserRightList', tree)
  return true
}

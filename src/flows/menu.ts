import { whenIdle } from '@/platform/system'
import { commit, state } from '@/store'
import type { CommonFunctions } from '@/store/modules/my'
import type { PermissionNode } from '@/store/records/account'
import { buildMenu, modulesOf, readFeatures } from '@/utils/menu'
import { ownData } from './own-data'

const savedCommon = ownData<Partial<CommonFunctions>>('userRightListCommon')
const savedTree = ownData<PermissionNode[]>('userRightList')

/** Keeps the menu with the common functions as the user has arranged them. */
export function saveMenu(): void {
  savedCommon.write(state.my.userRightListCommon)
  savedTree.write(state.my.userRightList)
}

/** Reads what the user may do by now. His common functions stay as he has arranged them, without what he lost. */
async function renewRights(): Promise<void> {
  const tree = await readFeatures()
  const { name = '', children: chosen } = state.my.userRightListCommon
  if (!tree || !chosen) return
  const granted = new Map(modulesOf(tree).map(module => [module.id, module]))
  const children = chosen.flatMap(({ id }) => granted.get(id) ?? [])
  // Who arranges them at the moment is only disturbed when something has changed.
  if (JSON.stringify([children, tree]) === JSON.stringify([chosen, state.my.userRightList])) return
  commit('setUserRightListCommon', { name, children })
  commit('setUserRightList', tree)
  saveMenu()
}

/**
 * Puts the user's menu and rights into the store: as he has saved them, and a moment later as they are by now; else
 * from the server. Answers false when the server doesn't give them; a lost network makes it fail.
 */
export async function loadMenu(): Promise<boolean> {
  const common = savedCommon.read()
  const tree = savedTree.read()
  if (!common?.children?.length || !Array.isArray(tree)) return buildMenu()
  commit('setUserRightListCommon', common as CommonFunctions)
  commit('setUserRightList', tree)
  // The first screen comes before.
  setTimeout(() => whenIdle(() => void renewRights()), 1000)
  return true
}

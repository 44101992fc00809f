import { getStorageSync } from '@/platform/storage'
import { commit, dispatch, state } from '@/store'
import type { PermissionNode, UserMenu } from '@/store/records/account'
import { online } from './features'
import { retryWhenFree } from './retry-when-free'

const COMMON_FUNCTIONS = 7

/** The part of the permission tree that a user is granted; in production only its released modules. */
function grantedTree(tree: PermissionNode[], granted: UserMenu, official: boolean): PermissionNode[] {
  const grantedModules = ({ children = [] }: PermissionNode) =>
    children
      .filter(({ key }) => Object.hasOwn(granted.menu, key) && (!official || online.includes(key)))
      .map(module => ({
        ...module,
        children: (module.children ?? []).filter(({ key }) => granted.menu[module.key]!.includes(key)),
      }))
  return tree
    .filter(({ key }) => granted.category.includes(key))
    .map(category => ({ ...category, children: grantedModules(category) }))
    .filter(({ children }) => !official || children.length)
    .map(category => ({
      ...category,
      children: category.children.filter(({ name }) => category.name !== '更多' || name !== '金币充值'),
    }))
}

/** Asks the server what the signed-in user may do: the tree of his features, or nothing when it doesn't give it. */
export async function readFeatures(): Promise<PermissionNode[] | undefined> {
  const token = getStorageSync('token')
  const tree = await retryWhenFree(() => dispatch('getPermissionsList'))
  if (tree?.code !== 0) return undefined
  const granted = await retryWhenFree(() => dispatch('getUserMenuList'))
  // Who has signed in or switched company meanwhile must not get the former user's rights.
  if (granted?.code !== 0 || getStorageSync('token') !== token) return undefined
  // Who has no role is granted nothing, which may come as a missing list.
  const nothing = { category: [], menu: {} }
  return grantedTree(tree.data, { ...nothing, ...granted.data }, state.common.official)
}

export const modulesOf = (tree: PermissionNode[]) => tree.flatMap(category => category.children ?? [])

/** Puts the menu of the signed-in user into the store as the server has it; false when it doesn't give it. */
export async function buildMenu(): Promise<boolean> {
  const tree = await readFeatures()
  if (!tree) return false
  commit('setUserRightListCommon', {
    name: '常用功能',
    children: modulesOf(tree).slice(0, COMMON_FUNCTIONS),
  })
  commit('setUserRightList', tree)
  return true
}

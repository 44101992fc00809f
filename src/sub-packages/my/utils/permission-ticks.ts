import type { PermissionNode } from '@/store/records/account'

// What a tick in the permission tree takes with it. All functions answer with the new ticked ids, each once.

const ids = (nodes: PermissionNode[]) => nodes.map(({ id }) => id)
const childrenOf = (node: PermissionNode) => node.children ?? []
const withAllBelow = (node: PermissionNode): number[] => [node.id, ...childrenOf(node).flatMap(withAllBelow)]

const add = (ticked: number[], more: number[]) => [...new Set([...ticked, ...more])]
const drop = (ticked: number[], gone: number[]) => ticked.filter(id => !gone.includes(id))

export function toggleCategory(ticked: number[], category: PermissionNode): number[] {
  const all = withAllBelow(category)
  return ticked.includes(category.id) ? drop(ticked, all) : add(ticked, all)
}

/** A category without a ticked module isn't ticked either. */
function dropEmptyCategory(ticked: number[], category: PermissionNode): number[] {
  return childrenOf(category).some(({ id }) => ticked.includes(id)) ? ticked : drop(ticked, [category.id])
}

export function toggleModule(ticked: number[], category: PermissionNode, module: PermissionNode): number[] {
  if (!ticked.includes(module.id)) return add(ticked, [category.id, ...withAllBelow(module)])
  return dropEmptyCategory(drop(ticked, withAllBelow(module)), category)
}

/** The actions of a module are a ladder: each implies those before it. */
export function toggleAction(
  ticked: number[],
  category: PermissionNode,
  module: PermissionNode,
  action: PermissionNode,
): number[] {
  const ladder = ids(childrenOf(module))
  const step = ladder.indexOf(action.id)
  if (!ticked.includes(action.id)) return add(ticked, [category.id, module.id, ...ladder.slice(0, step + 1)])
  const left = drop(ticked, ladder.slice(step))
  if (ladder.some(id => left.includes(id))) return left
  return dropEmptyCategory(drop(left, [module.id]), category)
}

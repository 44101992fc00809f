import { backWhenForgotten } from '@/flows/pick'
import { useQuery } from '@/flows/query'
import { commit, state } from '@/store'
import { navigateBack } from '@/utils/navigation'
import type { NodeChanges } from './node-settings'

/** The node of the editor's list that a settings page was opened for; none when the query names no node of that type. */
export function useEditedNode(type: number) {
  const { index } = useQuery({ index: -1 })
  backWhenForgotten()
  const nodes = state.approve.processList
  const node = nodes[index]?.type === type ? nodes[index] : undefined

  function saveNode(changes: NodeChanges): void {
    if (!node) return
    Object.assign(node, changes)
    commit('setProcessList', nodes)
    navigateBack()
  }
  return { node, saveNode }
}

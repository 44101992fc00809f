import type { DepartmentNode } from '@/store/records/account'

/** Finds a department in the tree, depth first. */
export function findDepartment(tree: DepartmentNode[], id: number): DepartmentNode | undefined {
  for (const node of tree) {
    const found = Number(node.id) === id ? node : findDepartment(node.children ?? [], id)
    if (found) return found
  }
  return undefined
}

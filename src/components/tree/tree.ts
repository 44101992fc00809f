export type TreeId = number | string

/** A node as a page passes it; it may carry more. */
export interface TreeNode {
  id: TreeId
  name: string
  /** Shown at the right end of the row. */
  value?: string
  children?: TreeNode[] | null
  /** The row starts chosen. */
  isSelected?: boolean
}

export interface TreeRow<T extends TreeNode = TreeNode> {
  id: TreeId
  name: string
  value?: string
  /** The ids of the nodes above, the top one first. */
  parentId: TreeId[]
  level: number
  /** Has no children. */
  isLast: boolean
  show: boolean
  isParentShow: boolean
  /** Unfolded. */
  showChild: boolean
  isSelected: boolean
  /** The node as the page passed it. */
  item: T
}

/**
 * The rows of a tree, each node before its children. Rows that were there before keep their fold state. In a tree
 * whose children are loaded on demand, those that have just arrived are shown.
 */
export function buildRows<T extends TreeNode>(
  list: T[],
  before: TreeRow<T>[],
  onDemand: boolean,
): TreeRow<T>[] {
  const known = new Map(before.map(row => [row.id, row]))
  const rows: TreeRow<T>[] = []
  const walk = (nodes: T[], parentId: TreeId[]) => {
    for (const item of nodes) {
      const children = (item.children ?? []) as T[]
      const old = known.get(item.id)
      const arrived = onDemand && children.length > 0 && (old?.isLast ?? true)
      rows.push({
        id: item.id,
        name: item.name,
        value: item.value,
        parentId,
        level: parentId.length,
        isLast: !children.length,
        show: false,
        isParentShow: false,
        showChild: arrived || (old?.showChild ?? false),
        isSelected: false,
        item,
      })
      walk(children, [...parentId, item.id])
    }
  }
  walk(list, [])
  return showUnfolded(rows)
}

/** Shows the rows below which nothing is folded: a row comes back as it was left when one above is unfolded. */
export function showUnfolded<T extends TreeNode>(rows: TreeRow<T>[]): TreeRow<T>[] {
  const above: TreeRow<T>[] = []
  for (const row of rows) {
    above.length = row.level
    const parent = above[row.level - 1]
    row.isParentShow = parent?.showChild ?? false
    row.show = !parent || (parent.show && parent.showChild)
    above.push(row)
  }
  return rows
}

/** Folds or unfolds a row; the rows below keep their own fold state, or are folded with it. */
export function switchRow<T extends TreeNode>(rows: TreeRow<T>[], row: TreeRow<T>, keepLevel: boolean): void {
  row.showChild = !row.showChild
  if (!keepLevel && !row.showChild)
    for (const below of rows) if (below.parentId.includes(row.id)) below.showChild = false
  showUnfolded(rows)
}

/** Takes an id into the choice or out of it, in the list itself. */
export function switchChoice(choice: TreeId[], id: TreeId, single: boolean): void {
  const position = choice.indexOf(id)
  if (position >= 0) choice.splice(position, 1)
  else {
    if (single) choice.pop()
    choice.push(id)
  }
}

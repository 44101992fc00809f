/** Cells of equal size, numbered row by row. */
interface Shape {
  /** Cells per row. */
  row: number
  height: number
  viewWidth: number
}

/** A fixed cell that stands before or after all items, or beside the item at `index`. */
export interface ExtraNode {
  type: 'before' | 'after' | 'destBefore' | 'destAfter'
  index?: number
  [field: string]: unknown
}

interface Place {
  isShow: unknown
  /** Can't be dragged, and nothing is dropped on it. */
  fixed: boolean
  extraNode: boolean
  /** Where the item stands in the list that was given; -1 for an extra cell. */
  realKey: number
  /** The slot in which the cell stands now. */
  sortKey: number
  x: number
  y: number
  width: number
  /** Glides to its next place instead of being there at once. */
  animation: boolean
}
export type Cell<T> = T & Place

const cellWidth = ({ viewWidth, row }: Shape): number => viewWidth / row

/** Puts every cell into its slot. */
export function settle(cells: Place[], shape: Shape): void {
  for (const cell of cells) {
    cell.x = (cell.sortKey % shape.row) * cellWidth(shape)
    cell.y = Math.floor(cell.sortKey / shape.row) * shape.height
  }
}

export function buildCells<T extends object>(list: T[], extraNodes: ExtraNode[], shape: Shape): Cell<T>[] {
  const extra = (type: ExtraNode['type'], index?: number) =>
    extraNodes
      .filter(node => node.type === type && (index === undefined || node.index === index))
      .map(node => ({ ...node, fixed: true, extraNode: true }))
  const sequence: (object & Partial<Place>)[] = [
    ...extra('before'),
    ...list.flatMap((item, index) => [
      ...extra('destBefore', index),
      { ...item, extraNode: false },
      ...extra('destAfter', index),
    ]),
    ...extra('after'),
  ]
  const cells = sequence.map((cell, position) => ({
    ...cell,
    isShow: cell.isShow ?? 1,
    fixed: !!cell.fixed,
    realKey: cell.extraNode ? -1 : position,
    sortKey: position,
    width: cellWidth(shape),
    animation: true,
  })) as Cell<T>[]
  settle(cells, shape)
  return cells.filter(cell => cell.isShow)
}

/** Holds a cell by its middle at a point of the grid. */
export function hang(cell: Place, at: { x: number; y: number }, shape: Shape): void {
  cell.x = at.x - cellWidth(shape) / 2
  cell.y = at.y - shape.height / 2
}

/** The cell over which the dragged one hangs by at least half. */
export const cellBelow = <C extends Place>(cells: C[], dragged: C, shape: Shape): C | undefined =>
  cells.find(
    cell =>
      cell !== dragged &&
      !cell.fixed &&
      Math.abs(cell.x - dragged.x) <= cellWidth(shape) / 2 &&
      Math.abs(cell.y - dragged.y) <= shape.height / 2,
  )

/** Moves a cell to another one's slot; those in between give way by one. */
export function moveCell(cells: Place[], moved: Place, { sortKey: to }: Place): void {
  const from = moved.sortKey
  for (const cell of cells) {
    if (cell.sortKey > from && cell.sortKey <= to) cell.sortKey--
    else if (cell.sortKey < from && cell.sortKey >= to) cell.sortKey++
  }
  moved.sortKey = to
}

/** The cells as they stand on the screen. */
export const coreRanking = <C extends Place>(cells: readonly C[]): C[] =>
  [...cells].sort((one, other) => one.sortKey - other.sortKey)

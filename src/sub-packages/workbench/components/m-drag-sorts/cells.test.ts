/*
 * Checks the order of cells in a draggable grid by replaying drags without a screen. A drag hangs
 * the cell at a point, looks for a cell below, swaps the slot numbers along and settles all cells
 * again. The outcome is read as a string of names in slot order.
 */
import { expect, test } from 'vitest'
import { buildCells, cellBelow, coreRanking, hang, moveCell, settle, type ExtraNode } from './cells'

const shape = { row: 3, height: 100, viewWidth: 300 }
const items = (names: string) => [...names].map(name => ({ name }))
/**
 * Slot 4 is column 1 of row 1, so its middle is at 150, 150.
 */
const middle = (slot: number) => ({ x: (slot % 3) * 100 + 50, y: Math.floor(slot / 3) * 100 + 50 })
const order = (cells: ReturnType<typeof buildCells<{ name: string }>>) =>
  coreRanking(cells)
    .map(cell => cell.name)
    .join('')

/** Drags a cell over the middles of some slots. */
function drag(cells: ReturnType<typeof buildCells<{ name: string }>>, name: string, ...slots: number[]) {
  const dragged = cells.find(cell => cell.name === name)!
  for (const slot of slots) {
    hang(dragged, middle(slot), shape)
    const below = cellBelow(cells, dragged, shape)
    if (below) moveCell(cells, dragged, below)
    // The next search compares positions, so the cells that gave way must be in their new slots
    // first.
    settle(cells, shape)
  }
  return order(cells)
}

// In the case with slots 3 and 1, `a` first gives "bcdaefg", then moves back before `c`. Slot 8 is
// empty and too far from its neighbours, so nothing moves.
test.each([
  ['b', [0], 'bacdefg'],
  ['a', [6], 'bcdefga'],
  ['g', [0], 'gabcdef'],
  ['c', [1, 2], 'abcdefg'],
  ['a', [3, 1], 'bacdefg'],
  ['a', [0], 'abcdefg'],
  ['a', [8], 'abcdefg'],
])('dragging %s over slots %j gives %s', (name, slots, expected) => {
  expect(drag(buildCells(items('abcdefg'), [], shape), name, ...slots)).toBe(expected)
})

test('a cell that trembles inside its own slot stays there', () => {
  const cells = buildCells(items('abc'), [], shape)
  // The cell's left edge lands at 145, which is 55 from the next cell and beyond the half width of
  // 50.
  hang(cells[1]!, { x: 195, y: 95 }, shape)
  expect(cellBelow(cells, cells[1]!, shape)).toBeUndefined()
})

test('a fixed cell is no place to drop on, but gives way', () => {
  const cells = buildCells([{ name: 'a' }, { name: 'b', fixed: true }, { name: 'c' }], [], shape)
  expect(drag(cells, 'a', 1)).toBe('abc')
  expect(drag(cells, 'a', 2)).toBe('bca')
})

test('extra cells stand where they belong and keep the items apart from their own numbers', () => {
  const extra: ExtraNode[] = [
    { type: 'after', name: '>' },
    { type: 'destBefore', index: 1, name: '[' },
    { type: 'before', name: '<' },
    { type: 'destAfter', index: 1, name: ']' },
  ]
  const cells = buildCells(items('abc'), extra, shape)
  expect(order(cells)).toBe('<a[b]c>')
  // An item's number is its position with the extra cells counted, so `c` has 5, which is column 2
  // of row 1.
  expect(cells.map(cell => cell.realKey)).toEqual([-1, 1, -1, 3, -1, 5, -1])
  expect(cells[5]).toMatchObject({ x: 200, y: 100, width: 100 })
})

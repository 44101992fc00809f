/*
 * Checks the tree at two depths. The folding tests call `buildRows` and `switchRow` directly and
 * read which rows are visible; the choosing tests mount the component, tap rows by their text and
 * compare the ticks, the events and the page's own list.
 */
import { createApp, h, nextTick, reactive, ref } from 'vue'
import { describe, expect, it } from 'vitest'
import { buildRows, switchRow, type TreeNode } from './tree'
import Tree from './tree.vue'

const company: TreeNode[] = [
  {
    id: 1,
    name: 'company',
    children: [
      { id: 2, name: 'sales', children: [{ id: 3, name: 'team' }] },
      { id: 4, name: 'service' },
    ],
  },
]
const shown = (rows: ReturnType<typeof buildRows>) => rows.filter(row => row.show).map(row => row.id)

describe('folding', () => {
  // Folding 1 leaves 2 unfolded when `keepLevel` is set, so 3 is back once 1 opens again.
  // Otherwise 2 is folded along with it, and 3 stays hidden.
  it.each([
    { keepLevel: true, reopened: [1, 2, 3, 4] },
    { keepLevel: false, reopened: [1, 2, 4] },
  ])('keeps what lies below as it was: $keepLevel', ({ keepLevel, reopened }) => {
    // No earlier rows are passed, so every node starts folded and only the top one shows.
    const rows = buildRows(company, [], false)
    expect(shown(rows)).toEqual([1])
    const fold = (id: number) =>
      switchRow(
        rows,
        rows.find(row => row.id === id)!,
        keepLevel,
      )
    fold(1)
    fold(2)
    expect(shown(rows)).toEqual([1, 2, 3, 4])
    fold(1)
    expect(shown(rows)).toEqual([1])
    fold(1)
    expect(shown(rows)).toEqual(reopened)
  })

  it('shows children that are loaded on demand, and keeps the other rows as they were', () => {
    const regions = (first: TreeNode[], second: TreeNode[]) => [
      { id: 1, name: 'a', children: first },
      { id: 2, name: 'b', children: second },
    ]
    // Row 1 has no children in the first build. The second build gives it one, which counts as
    // just arrived and unfolds the row without a tap.
    let rows = buildRows(regions([], []), [], true)
    rows = buildRows(regions([{ id: 11, name: 'c' }], []), rows, true)
    expect(shown(rows)).toEqual([1, 11, 2])
    switchRow(rows, rows[0]!, true)
    // Row 1 had its child before, so it keeps the fold from the line above; row 2 gets its first
    // child now and opens.
    rows = buildRows(regions([{ id: 11, name: 'c' }], [{ id: 21, name: 'd' }]), rows, true)
    expect(shown(rows)).toEqual([1, 2, 21])
  })
})

describe('choosing', () => {
  function show(props: Record<string, unknown>) {
    const events: unknown[][] = []
    // Arrays are copied as they are told: the choice is changed in place, so a kept reference
    // would show its later state instead of the one at the event.
    const tell =
      (name: string) =>
      (...given: unknown[]) =>
        events.push([name, ...given.map(value => (Array.isArray(value) ? [...value] : value))])
    const tree = ref()
    const host = document.createElement('div')
    createApp(() =>
      h(Tree as never, {
        ref: tree,
        list: company,
        enableChoose: true,
        isAllfold: 1,
        clickRowFold: false,
        onInput: tell('input'),
        onChange: tell('change'),
        ...props,
      }),
    ).mount(host)
    const tap = async (name: string) => {
      const row = [...host.querySelectorAll<HTMLElement>('.row')].find(row => row.textContent === name)!
      row.click()
      await nextTick()
    }
    const ticked = () =>
      [...host.querySelectorAll('li:has([aria-checked=true])')].map(row => row.textContent!.trim())
    return { events, tap, ticked, tree }
  }

  it('changes the list of the page itself, and follows it', async () => {
    // Reactive, because the tree pushes into this very array and must also notice when the page
    // changes it.
    const value = reactive([2])
    const { events, tap, ticked, tree } = show({ value })
    expect(ticked()).toEqual(['sales'])
    await tap('team')
    expect(value).toEqual([2, 3])
    expect(events).toEqual([
      ['input', [2, 3]],
      ['change', [2, 3]],
    ])
    // The page takes out 2 by itself, which leaves `[3]` and the tick on "team" alone.
    value.shift()
    await nextTick()
    expect(ticked()).toEqual(['team'])
    // This takes the ticks away but not the ids from the list: 3 is still in it, so the next tap
    // ticks "team" again beside "service".
    tree.value.clearSelected()
    await nextTick()
    expect(ticked()).toEqual([])
    await tap('service')
    expect(ticked()).toEqual(['team', 'service'])
  })

  // The first tap replaces 2 with 3, the second takes 3 out. The `value` prop stays 2 throughout,
  // so the tree has to remember the choice between the taps itself.
  it('keeps one at most where one may be chosen', async () => {
    const { events, tap } = show({ singleSelect: true, value: 2 })
    await tap('team')
    await tap('team')
    expect(events.filter(([name]) => name === 'change')).toEqual([
      ['change', [3]],
      ['change', []],
    ])
  })
})

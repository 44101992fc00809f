/*
 * Checks how a tick spreads through a tree of category, modules and actions. Each row gives a
 * title, the ticked ids before, the tap and the ids expected after it.
 */
import { expect, test } from 'vitest'
import type { PermissionNode } from '@/store/records/account'
import { toggleAction, toggleCategory, toggleModule } from './permission-ticks'

/**
 * An id starts with the digits of its parent, so 112 is the second action of module 11 in category
 * 1.
 */
const node = (id: number, children: PermissionNode[] = []) => ({ id, children }) as PermissionNode
const clue = node(11, [node(111), node(112), node(113)])
const customer = node(12, [node(121)])
const category = node(1, [clue, customer])
/**
 * Positions count from 0: `action(2)` is 113, the last step of the ladder.
 */
const action = (position: number) => clue.children![position]!

test.each<[string, number[], (ticked: number[]) => number[], number[]]>([
  [
    'ticking an action ticks those before it',
    [],
    t => toggleAction(t, category, clue, action(2)),
    [1, 11, 111, 112, 113],
  ],
  [
    'unticking one takes those after it',
    [1, 11, 111, 112, 113],
    t => toggleAction(t, category, clue, action(1)),
    [1, 11, 111],
  ],
  [
    'without actions the module goes',
    [1, 11, 111, 12],
    t => toggleAction(t, category, clue, action(0)),
    [1, 12],
  ],
  ['without modules the category goes', [1, 11, 111], t => toggleAction(t, category, clue, action(0)), []],
  ['a module brings all its actions', [111], t => toggleModule(t, category, clue), [1, 11, 111, 112, 113]],
  [
    'the category stays with another module',
    [1, 11, 111, 12, 121],
    t => toggleModule(t, category, clue),
    [1, 12, 121],
  ],
  ['a category brings everything', [12], t => toggleCategory(t, category), [1, 11, 12, 111, 112, 113, 121]],
  ['a category takes everything', [1, 11, 12, 121, 9], t => toggleCategory(t, category), [9]],
])('%s', (_, ticked, toggle, expected) => {
  // Sorting both sides leaves the order of the ids open, but an id that came twice would still
  // fail the case.
  expect(toggle(ticked).sort((a, b) => a - b)).toEqual(expected.sort((a, b) => a - b))
})

/*
 * Checks how tasks are grouped by module and how ticking changes the chosen ids. The cases share
 * one small list of modules, and the toggles return new arrays, so no case disturbs the next.
 */
import { expect, test } from 'vitest'
import { byModule, chosenTasks, idsToHandBack, isWhole, toggleModule, toggleTask } from './task-choice'

/**
 * The ids are position plus one: 2 and 3 have type 1, while 1 and 4 have the types 9 and 3.
 */
const modules = byModule([9, 1, 1, 3].map((type, place) => ({ integral_setting_id: place + 1, type })))
const clue = modules[0]!

test('an unknown type is a service, and a module without tasks is left out', () => {
  expect(modules.map(({ title, ids }) => [title, ids])).toEqual([
    ['线索模块', [2, 3]],
    ['服务模块', [1, 4]],
  ])
})

test('the mark of a module follows its tasks', () => {
  expect(isWhole(toggleTask([3], 2), clue)).toBe(true)
  expect(isWhole(toggleTask([3, 2], 2), clue)).toBe(false)
})

test('a tap on a module completes it, or empties it when it is whole', () => {
  // Id 3 is taken out first and comes back in the module's order, behind the foreign id 4.
  expect(toggleModule([3, 4], clue)).toEqual([4, 2, 3])
  expect(toggleModule([3, 4, 2], clue)).toEqual([4])
})

test('tags follow the list, the answer the order of choosing; neither has unknown ids', () => {
  const chosen = [4, 3, 99, 2]
  expect(chosenTasks(chosen, modules).map(task => task.integral_setting_id)).toEqual([2, 3, 4])
  expect(idsToHandBack(chosen, modules)).toEqual([3, 2, 4])
})

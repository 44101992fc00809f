/*
 * Checks which right a message needs before it opens: kind 6 about scene 453 follows the scene to
 * `contract_use`, while 451 has no kind of its own and kind 9 ignores the scene.
 */
import { expect, test } from 'vitest'
import { openingType } from './news-types'

test.each([
  { type: 1, scene_id: 0, right: undefined },
  { type: 1, scene_id: 450, right: 'clue_use' },
  { type: 2, scene_id: 452, right: 'customer_use' },
  { type: 6, scene_id: 453, right: 'contract_use' },
  { type: 6, scene_id: 451, right: 'examine_use' },
  { type: 4, scene_id: 454, right: 'contract_use' },
  { type: 9, scene_id: 450, right: 'money_back_use' },
  { type: 12, scene_id: 450, right: undefined },
])('a message of kind $type about $scene_id asks for $right', ({ right, ...message }) => {
  expect(openingType(message)?.right).toBe(right)
})

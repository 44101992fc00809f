/*
 * Checks that the server's groups always become two sections in a fixed order, whatever groups
 * arrive.
 */
import { expect, test } from 'vitest'
import { sectionsOf } from './instruction-choice'

/**
 * An instruction's id is ten times that of its group, so the expected 10 and 20 tell which group a
 * row came from.
 */
const group = (id: number, name: string) => ({
  id,
  name,
  instruction_list: [{ id: id * 10, name, type: id }],
})
const [system, custom, other] = [group(1, '系统默认指令'), group(2, '自定义指令'), group(3, '其他')]

test.each([
  ['the system comes first', [custom, other, system], [[10], [20]], 2],
  ['without own instructions', [system, other], [[10], []], undefined],
  ['without those of the system', [custom], [[], [20]], 2],
])('there are always two sections: %s', (_, groups, ids, customId) => {
  const sections = sectionsOf(groups)
  expect(sections.map(({ rows }) => rows.map(row => row.id))).toEqual(ids)
  expect(sections[1]).toMatchObject({ id: customId, name: '自定义指令' })
})

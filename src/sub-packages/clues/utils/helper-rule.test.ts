/*
 * Checks which helper rule the form shows once a lead type is loaded: the stored one, the user's
 * own entries or a blank one. Type and type name must come from the loaded record in every case.
 */
import { expect, test } from 'vitest'
import { blankRule, ruleOfType } from './helper-rule'

const li = { id: 5, name: '李二', picture_url: '' }
const zhao = { id: 15, name: '赵三', picture_url: '' }
const noRule = { type: 1, type_name: 'tob', user_list: [], auto_assign: 0, auto_user_list: [] }
/**
 * It differs from the blank rule in both fields, so a lost entry would show in either.
 */
const entered = { ...blankRule(), user_list: [zhao], auto_assign: 0 }

test.each([
  ['a new rule starts switched on', noRule, undefined, { user_list: [], auto_assign: 1, isStored: false }],
  ['what was entered stays', noRule, entered, { user_list: [zhao], auto_assign: 0, isStored: false }],
  ["another type's rule goes", noRule, { ...entered, isStored: true }, { user_list: [], isStored: false }],
  ['a stored rule is shown', { ...noRule, user_list: [li] }, entered, { user_list: [li], isStored: true }],
  ['also one without collaborators', { ...noRule, auto_user_list: [li] }, entered, { auto_user_list: [li] }],
])('once the type is known, %s', (_, loaded, form, expected) => {
  expect(ruleOfType(loaded, form)).toMatchObject({ type: 1, type_name: 'tob', ...expected })
})

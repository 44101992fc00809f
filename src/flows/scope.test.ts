/*
 * Checks how `checkIdentity` sorts a mixed list of contacts into people and departments, and whose
 * names it gives when nothing is chosen. The latter depends on the signed-in user, whom the last
 * test commits to the store row by row.
 */
import { beforeEach, expect, test } from 'vitest'
import { commit, state } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { checkIdentity } from './scope'

const company = { id: 1, name: '公司', p_ids: 0 }
const sales = { id: 5, name: '销售部', p_ids: '1' }
const person = { id: 5, name: '李二', department_ids: [5] }
/** Who was taken out of his last department is still a person. */
const placeless = { id: 8, name: '吴九', department_ids: [] }

test('people and departments are told apart, also when they share an id', () => {
  // Id 5 appears in both lists, once for the person and once for the department, while the names
  // keep the order of the choice.
  expect(checkIdentity([person, sales, placeless])).toEqual({
    names: ['李二', '销售部', '吴九'],
    ids: [5, 8],
    deptIds: [5],
    isWhole: false,
  })
})

test('the company covers everybody, only as long as it is chosen', () => {
  expect(checkIdentity([company, person]).isWhole).toBe(true)
  expect(checkIdentity([person]).isWhole).toBe(false)
})

beforeEach(() => (state.login.loginData = ''))

// The first two rows have a department too, but it must not show: the rights are looked at before
// the department names. Both forms of an empty choice, '' and [], have to give the same names.
test.each([
  ['an administrator', { role: '3', is_manage: 1 }, ['销售部'], ['全部']],
  ['an employee', { role: 0, is_manage: 2 }, ['销售部'], ['小李']],
  ['a manager', { role: 0, is_manage: 1 }, ['销售部', '一组'], ['销售部', '一组']],
  ['a manager without known departments', { role: 0, is_manage: 1 }, undefined, ['下属']],
])('without a choice %s sees the figures of his place', (_, rights, department_name, names) => {
  const user = { nickname: '小李', department_name }
  commit('setLoginData', { token: 'x', ...rights, user } as unknown as SignInRecord)
  expect(checkIdentity('').names).toEqual(names)
  expect(checkIdentity([]).names).toEqual(names)
})

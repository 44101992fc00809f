/*
 * Checks which companies keep module 49 under "更多". The owner, the type and the brand are each
 * taken away in turn, and any one missing is enough to lose it.
 */
import { expect, test } from 'vitest'
import type { PermissionNode } from '@/store/records/account'
import { featuresOf } from './features'

const node = (id: number, name: string, children: PermissionNode[] = []) =>
  ({ id, name, children }) as PermissionNode
/**
 * Module 49 stands in both categories, to show that only the one under "更多" goes.
 */
const tree = [node(1, '业务管理', [node(49, '甲')]), node(2, '更多', [node(49, '乙'), node(50, '丙')])]
const names = (company: Parameters<typeof featuresOf>[0]) =>
  featuresOf(company, tree).flatMap(category => category.children!.map(module => module.name))

const dealer = { user_id: 30, type: 2, dealer_brand_rel_id: 5 }

test.each([
  ['a bound dealer', dealer, ['甲', '乙', '丙']],
  ['a store without a brand', { ...dealer, dealer_brand_rel_id: 0 }, ['甲', '丙']],
  ['a brand', { ...dealer, type: 1 }, ['甲', '丙']],
  ['a company without an owner', { ...dealer, user_id: 0 }, ['甲', '丙']],
  ['a company that is not known yet', {}, ['甲', '丙']],
])('the features of %s', (_, company, expected) => {
  expect(names(company)).toEqual(expected)
  // The shared tree must keep both modules, whatever was filtered out.
  expect(tree[1]!.children).toHaveLength(2)
})

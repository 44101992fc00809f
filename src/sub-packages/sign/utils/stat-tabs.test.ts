/*
 * Checks which statistics tabs a person gets and which one opens first. Each row puts a person's
 * role and rights into the real store, then calls statTabs with the granted views and firstTab
 * with the tab asked for.
 */
import { expect, test } from 'vitest'
import { commit, state } from '@/store'
import { firstTab, statTabs } from './stat-tabs'

const people = {
  administrator: { role: 1, is_manage: 2, rights: ['workon_use'] },
  manager: { role: 0, is_manage: 1, rights: ['workon_use'] },
  analyst: { role: 0, is_manage: 2, rights: ['workon_data'] },
  salesman: { role: 0, is_manage: 2, rights: ['workon_use'] },
}

test.each<[keyof typeof people, string, string, string, string]>([
  ['administrator', 'person team', '', '团队统计 我的统计', '团队统计'],
  ['administrator', 'team person', '1', '团队统计 我的统计', '我的统计'],
  ['administrator', 'person', '', '我的统计', '团队统计'],
  ['manager', 'person team', '', '团队统计 我的统计', '团队统计'],
  ['analyst', 'person team', '', '团队统计 我的统计', '我的统计'],
  ['analyst', 'person team', '0', '团队统计 我的统计', '团队统计'],
  ['salesman', 'person team', '', '我的统计', '我的统计'],
])('%s granted "%s", asked for "%s"', (who, views, asked, tabs, first) => {
  // The rights are split off because they go to the store separately from the login data.
  const { rights, ...place } = people[who]
  commit('setLoginData', { ...place, user: { id: 1, company: { id: 1 } } } as never)
  state.my.authList = rights as never
  expect(
    statTabs(views.split(' '))
      .map(tab => tab.name)
      .join(' '),
  ).toBe(tabs)
  // firstTab doesn't look at the granted views: the administrator granted only "person" still
  // starts with the team.
  expect(firstTab(asked).name).toBe(first)
})

test('who is granted no view has no tab', () => expect(statTabs()).toEqual([]))

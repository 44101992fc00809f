/*
 * Checks the posters as plain data, without drawing them: it builds a painting and compares its
 * texts, size or positions. The texts come out in the order of the views, so an expected list also
 * fixes that order. A frozen clock and a user signed in before each test make dates and names
 * predictable.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Painting } from '@/components/poster/painting'
import { settings } from '@/settings'
import { state } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { pointsBriefingPoster, pointsRankPoster, type PointsRanking } from './points-posters'
import { targetBriefingPoster, targetRankPoster } from './target-posters'

/**
 * Images and rectangles drop out here, so a medal leaves no trace in the list.
 */
const textsOf = ({ views }: Painting) => views.flatMap(view => (view.type === 'text' ? [view.content] : []))

function signInAt(company: string): void {
  const user = { name: '赵三', nickname: '小赵', company: { name: company } }
  state.login.loginData = { user } as SignInRecord
}

// Months count from 0, so the clock stands at 9:00 on 11 February 2026. Signing in anew undoes the
// company that the test before may have set.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 1, 11, 9) })
  signInAt('青木')
})
afterEach(() => void vi.useRealTimers())

/**
 * The row carries both a person and an indicator, because the champions layout writes the
 * indicator in front of the name.
 */
const earned = { user: { name: '李二' }, setting: { name: '签单' }, integral: 1000 }
const ranking = (changes: Partial<PointsRanking>) =>
  pointsRankPoster({ layout: 'staff', rows: [earned], period: '今日', ...changes })

test('the points briefing names the user, the day and the figures', () => {
  expect(textsOf(pointsBriefingPoster([{ name: '本年积分', num: 1234567 }, { name: '本月积分' }]))).toEqual([
    '赵三战绩分享',
    '截止于：\u00a02026/02/11 ',
    '青木',
    '本年积分',
    '1,234,5...',
    '本月积分',
    '0',
  ])
})

// A Chinese character counts as two, so "1,000积" fills a budget of seven and the last character
// gives way to dots. The task layout has room for the whole text.
test.each([
  ['staff', '成员积分排行榜', ['李二', '1,000积...']],
  ['champions', '单项冠军排行榜', ['签单', '李二', '1,000积...']],
  ['task', '签单指标排行榜', ['李二', '1,000积分']],
] as const)('the points ranking of the layout %s is titled %s', (layout, title, cells) => {
  expect(textsOf(ranking({ layout, taskName: '签单' }))).toEqual([
    title,
    expect.any(String),
    ...cells,
    '青木',
  ])
})

test.each([
  ['今日', '2026/02/11'],
  ['本月', '2026/02/01 - 2026/02/28'],
  ['自定义', '2026/01/02 - 2026/01/09'],
])('the period %s is written as %s', (period, days) => {
  expect(textsOf(ranking({ period, customDate: ['2026-01-02', '2026-01-09'] }))[1]).toBe(
    `时间：\u00a0${days}`,
  )
})

// Two more rows add 200 to the height. At a width of 590 the height may reach 28,435 before the
// area passes 4096 squared.
test('a ranking grows with its rows, as far as a phone can draw, and numbers those without a medal', () => {
  const withRows = (count: number) => ranking({ rows: Array(count).fill(earned) })
  expect([5, 7].map(count => withRows(count).height)).toEqual([796, 996])
  expect(textsOf(withRows(5)).filter(text => /^\d+$/.test(text!))).toEqual(['4', '5'])
  const { width, height } = withRows(1000)
  expect(width * height).toBeLessThan(4096 ** 2)
})

// A team's title takes the company, a person's the nickname. An empty company name falls back to
// the word from the settings.
test.each([
  [false, '青木', '小赵4月战绩', '青木'],
  [true, '青木', '青木4月战绩', '青木'],
  [false, '', '小赵4月战绩', settings.companyWord],
])('the target briefing for a team (%s) at "%s" is titled %s', (isTeam, company, title, companyLine) => {
  signInAt(company)
  const row = { obj_name: '合同金额', total: 1234.5, target_total: 0, percent: 0, unit: '元', rank: 0 }
  expect(textsOf(targetBriefingPoster('2026-04', isTeam, [row]))).toEqual([
    title,
    '时间：\u00a02026/04 ',
    companyLine,
    '合同金额',
    '1,234',
    '无排名',
  ])
})

// Line i starts at 230 + 100i and the divider above it lies at 200 + 100i, so each divider has to
// clear the 36 units of the line before. The height is 174 + 2520 + 138 = 2832.
test('in a long target ranking no divider runs through a line', () => {
  const rows = Array(25).fill({ name: '李二', value: 12, unit: '单' })
  const { views, height } = targetRankPoster({
    month: '2026-04',
    indicatorName: '签单数量',
    rows,
    isWhole: true,
  })
  const lines = views.filter(view => view.type === 'text' && view.content === '12单').map(view => view.top!)
  const dividers = views.filter(view => view.type === 'rect' && view.height === 1).map(view => view.top!)
  expect([height, lines.length, dividers.length]).toEqual([2832, 25, 24])
  expect(dividers.filter(divider => lines.some(top => divider >= top && divider <= top + 36))).toEqual([])
})

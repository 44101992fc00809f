/*
 * Checks the poster's texts for each period code, their cutting and defaults, and where the
 * initials are placed.
 */
import { expect, test } from 'vitest'
import { posterLines, rankingPoster, type PosterFacts } from './ranking-poster'

/**
 * Months count from 0, so both dates lie in March 2026. The Sunday closes the week that began on
 * 23 February, which shows that weeks run from Monday.
 */
const wednesday = new Date(2026, 2, 4, 9, 5)
const sunday = new Date(2026, 2, 1, 23, 30)
const facts: PosterFacts = {
  mine: { name: '赵三', ranking: 2, points: 120 },
  companyName: '青木',
  now: wednesday,
}
const texts = (changes: Partial<PosterFacts>) =>
  posterLines({ ...facts, ...changes }).map(line => line.content)

// Type 5 is no ranking's `previous` code, so like a missing type it gets the word for week but an
// empty period.
test.each([
  [6, wednesday, '本月获取120积分', '2026/03'],
  [4, wednesday, '本周获取120积分', '2026/03/02-2026/03/08'],
  [4, sunday, '本周获取120积分', '2026/02/23-2026/03/01'],
  [2, wednesday, '本日获取120积分', '2026/03/04'],
  [5, wednesday, '本周获取120积分', ''],
  [undefined, wednesday, '本周获取120积分', ''],
])('the poster of type %s on %s names its period', (type, now, points, period) => {
  expect(texts({ type, now }).slice(1, 3)).toEqual([points, period])
})

test('long texts are cut, and missing figures have a stand-in', () => {
  const long = texts({ mine: { name: '欧'.repeat(14), ranking: 123456 } })
  expect([long[0], long[1], long[3]]).toEqual(['12345...', '本周获取0积分', `${'欧'.repeat(13)}...`])
  expect(texts({ mine: { ranking: 0 } })[0]).toBe('--')
})

test('the initials stand in the middle of their discs', () => {
  // The ground, the white part, six lines and two ornaments take places 0 to 9; each disc is then
  // followed by its initial, at 11 and 13.
  const { views } = rankingPoster(facts)
  expect(views[11]).toMatchObject({ content: '赵', top: 472, left: 300 })
  expect(views[13]).toMatchObject({ content: '青', top: 756, left: 526 })
})

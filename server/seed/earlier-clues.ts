import { ClueStatus } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { cluesOf } from './clues/histories'
import { inTurn } from './customers'
import { brand, store } from './organisation'

export const after = ['clues', 'sweeps', 'statistics']

/** The leads that are still followed fill the days up to the first of these. */
const [NEWEST_DAY, OLDEST_DAY] = [14, 185]
const FIRST_NUMBER = 5000
const firstGroup = Array.from({ length: 19 }, (_, place) => 101 + place)

const teams: [company_id: number, followers: number[], count: number][] = [
  [brand, [7, 5, 16, 18, ...firstGroup, 7, 5], 360],
  [store, [32, 30, 32], 60],
]

/** Most leads come to nothing. Those of the last six months give trends and funnels their past. */
export default (seeding: Seeding): void => {
  for (const [company_id, followers, count] of teams) {
    const add = cluesOf(seeding, company_id, FIRST_NUMBER + (company_id === brand ? 0 : 1000))
    for (let place = 0; place < count; place++) {
      // The company grows, and some days are busier than others.
      const days = NEWEST_DAY + (place / count) ** 1.4 * (OLDEST_DAY - NEWEST_DAY) + ((place * place) % 5)
      add({
        follower_id: inTurn(followers, place)!,
        status: ClueStatus.invalid,
        idle: Math.round(days) * 24,
        followUps: inTurn([1, 0, 2, 1, 3, 0, 1], place),
      })
    }
  }
}

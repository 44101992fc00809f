/*
 * Records sweeps for six people in two companies, in two ways. Most are households made up here
 * and stripped of phone and wechat; the others are taken from leads the person already has, which
 * then point to sweeping as their source. The leads must therefore be seeded first.
 */
import { SweepStatus } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { daysFrom, minutes, stamp } from '../frame/time'
import { clues, ClueType, type Household } from '../model/clues'
import { sweeps } from '../model/sweeps'
import { SWEEP_SOURCE, systemTags } from '../model/system-tags'
import { householdsOf } from './clues/households'
import { brand, store } from './organisation'

export const after = ['clues']

const recorders: [company_id: number, user_id: number, count: number][] = [
  [brand, 7, 22],
  [brand, 5, 8],
  [brand, 15, 12],
  [brand, 116, 5],
  [store, 30, 4],
  [store, 32, 11],
]

export default (seeding: Seeding): void => {
  const { db, now } = seeding
  // The count runs on across all recorders, so none gets a household number of another: person 7
  // uses 2000 to 2021 and person 5 goes on from 2022.
  let n = 2000
  for (const [company_id, creator_id, count] of recorders) {
    const householdOf = householdsOf(seeding, company_id)
    // Each company needs its source tag by now, or reading the id fails.
    const source_id = systemTags(db).find({ company_id, name: SWEEP_SOURCE })!.id
    const add = (household: Household, status: number, created_at: string, clue_id = 0) =>
      sweeps(db).insert({ ...household, company_id, creator_id, status, clue_id, created_at })

    for (let place = 0; place < count; place++) {
      const met = householdOf(n++)
      const unreachable = {
        ...met,
        name: met.name.slice(0, 6),
        phone: '',
        wechat: '',
        address: met.address.slice(-20),
      }
      // The count has already moved on here: the first sweep has n = 2001, and 20 + 2001 % 90 puts
      // it 41 minutes back. Later places go back two more days each.
      const created_at = stamp(new Date(daysFrom(now, -place * 2).getTime() - minutes(20 + (n % 90))))
      add(unreachable, place % 5 === 3 ? SweepStatus.invalid : SweepStatus.pending, created_at)
    }

    // A few of his leads began as sweeps.
    const converted = clues(db)
      .list({ company_id, creator_id, type: ClueType.consumer }, ({ name }) => name.length < 6)
      .slice(6, 9)
    // Both sides of the link are written: the lead gets the sweep source, and the sweep gets the
    // lead's id and creation time. A person with six or fewer matching leads gets no converted
    // sweep.
    for (const clue of converted) {
      const { name, phone, wechat, province_id, city_id, area_id, community_id, address, values } = clue
      clues(db).update(clue.id, { source_id, source_rel_id: 0 })
      add(
        { name, phone, wechat, province_id, city_id, area_id, community_id, address, values },
        SweepStatus.converted,
        clue.created_at,
        clue.id,
      )
    }
  }
}

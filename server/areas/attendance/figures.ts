import type { ClockMonth } from '../../../src/store/records/attendance'
import { Abnormality } from '../../../src/utils/attendance-codes'
import type { Database } from '../../frame/database'
import * as read from '../../frame/read'
import { hasFault, type WorkDay } from '../../model/clock-days'
import { visitName, type Visit } from '../../model/clock-records'

/** 0 is an abnormality too: only an empty value means any. */
export const abnormalityField = read.oneOf(Object.values(Abnormality)).optional()

/** 0 asks for the visits without a label: only an empty value means any. */
export const labelField = read.whole(0, Number.MAX_SAFE_INTEGER).optional()

export const withLabel = (visits: Visit[], wanted?: number): Visit[] =>
  visits.filter(({ clock_tag_id }) => wanted === undefined || clock_tag_id === wanted)

/** Counts groups of days: a person's figures have a group for each day, a team's one for each person. */
export function commuteFigures(groups: WorkDay[][]) {
  const count = (test: (day: WorkDay) => boolean) => groups.filter(days => days.some(test)).length
  const countOf = (abnormality: number) => count(day => hasFault(day, abnormality))
  const faults = groups.flat().flatMap(day => day.faults)
  const minutesOf = (wanted: number) =>
    faults.reduce((sum, { abnormality, minutes }) => (abnormality === wanted ? sum + minutes : sum), 0)
  const abnormal = count(day => day.faults.length > 0)
  return {
    normal: count(day => day.isJudged) - abnormal,
    abnormal,
    counts: {
      late_count: countOf(Abnormality.late),
      late_minute: minutesOf(Abnormality.late),
      leaving_early_count: countOf(Abnormality.earlyLeave),
      leaving_early_minute: minutesOf(Abnormality.earlyLeave),
      not_working_count: countOf(Abnormality.absence),
      not_working_minute: minutesOf(Abnormality.absence),
      miss_card_count: countOf(Abnormality.missingClock),
      position_abnormal_count: countOf(Abnormality.wrongPlace),
    },
  }
}

/** The label used most stands first. */
export const visitsByLabel = (db: Database, visits: Visit[]): Required<ClockMonth<never>>['outside_stat'] =>
  [...new Set(visits.map(({ clock_tag_id }) => clock_tag_id))]
    .map(clock_tag_id => ({
      clock_tag_id,
      clock_tag_name: visitName(db, clock_tag_id),
      number: withLabel(visits, clock_tag_id).length,
    }))
    .sort((a, b) => b.number - a.number || a.clock_tag_id - b.clock_tag_id)

import { distance } from './places'

/** What the user has to do next today. */
export const ClockStatus = { onWorkNext: 1, offWorkNext: 2, done: 3, dayOff: 4 } as const

export const CommuteType = { onWork: 1, offWork: 2 } as const

export const commuteTypeNames: Record<number, string> = { 1: '上班', 2: '下班' }

/** What can be wrong with a day. In the answer to a clock-in, 0 means that it was on time. */
export const Abnormality = { wrongPlace: 0, late: 2, earlyLeave: 3, missingClock: 4, absence: 5 } as const

export const abnormalityNames: Record<number, string> = {
  0: '定位异常',
  2: '迟到',
  3: '早退',
  4: '缺卡',
  5: '旷工',
}

/** The `clock_type` of the commute rule. */
export const PlaceBinding = { bound: 1, anywhere: 2 } as const

/** The `clock_type` of an export; without one it holds both. */
export const ReportKind = { commute: 1, outside: 2 } as const

/** Whom an outside clock-in visits. */
export const VisitedType = { customer: 1, clue: 2 } as const

/** The switches of both rules. */
export const RuleSwitch = { on: 1, off: 2 } as const

export const metresOfRadius: Record<number, number> = { 1: 50, 2: 100, 4: 300, 5: 500, 6: 1000 }

export const radiusCodes: readonly number[] = Object.keys(metresOfRadius).map(Number)

export const radiusMetres = (code = 0): number => metresOfRadius[code] ?? 50

interface Place {
  latitude: number
  longitude: number
}

/** In steps of 10 m, so that the phone and the server agree on who is in range. */
export const metresBetween = (a: Place, b: Place): number =>
  Math.round(Number(distance(a.latitude, a.longitude, b.latitude, b.longitude)) * 1000)

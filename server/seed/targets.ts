/*
 * Sets monthly targets for the staff of two companies, from five months ago to the current month,
 * and then two months of next year for person 15. What people have achieved is read first and the
 * targets are worked out backwards from it. Each write is made in the name of some person at a
 * made-up time, so that the records look as if they had grown month by month.
 */
import type { Seeding } from '../frame/api'
import { minutes } from '../frame/time'
import type { Acting } from '../model/acting'
import { during, totalOf, totalsBy } from '../model/entries'
import { memberOf, staffOf } from '../model/organisation'
import { monthOf, monthPeriod } from '../model/periods'
import { openIndicators } from '../model/target-indicators'
import { confirmMonth, setTarget } from '../model/targets'
import { brand, store } from './organisation'

/**
 * The statistics seed adds deals of this month, which must be there before the achievements are
 * read.
 */
export const after = ['contracts', 'statistics']

const [zhaoSan, newcomer] = [15, 120]
const PAST_MONTHS = 5
const HUNDRED_YUAN = 10_000

/** How much of its targets a team reaches, by the place of the indicator. */
const reachedShares = [0.8, 0.6, 1.3]

/**
 * The result is at least one step, so nobody gets a target of zero: with a step of 10,000, 34,000
 * becomes 30,000 and 0 becomes 10,000.
 */
const rounded = (value: number, step: number) => Math.max(1, Math.round(value / step)) * step

/** Targets are made to fit what the people have achieved, so that the rings show something on any day. */
function seedCompany({ db, now }: Seeding, company_id: number, owner_id: number): void {
  const staff = staffOf(db, company_id).filter(({ user_id }) => ![zhaoSan, newcomer].includes(user_id))
  const measured = openIndicators(db, company_id).map(indicator => ({
    indicator,
    all: indicator.achievements(),
  }))

  for (let monthsAgo = PAST_MONTHS; monthsAgo >= 0; monthsAgo--) {
    // Date carries a negative month into the year before: five months before February is
    // September. Leaving out the day means the 1st, so a short month is never skipped.
    const month = monthOf(new Date(now.getFullYear(), now.getMonth() - monthsAgo))
    // Day 0 is the last day of the month before, and -1 and -2 are the days before that. Minutes
    // past 59 run on into hours, so turn 45 means the last day at 17:15.
    const beforeMonth = (id: number, turn: number): Acting => ({
      db,
      now: new Date(now.getFullYear(), now.getMonth() - monthsAgo, -(turn % 3), 9, turn * 11),
      user: { id },
    })
    const plans = measured.map(({ indicator, all }, place) => {
      const achieved = during(all, monthPeriod(month))
      const totals = totalsBy(achieved, ({ user_id }) => user_id)
      const mean = totalOf(achieved) / staff.length
      return (user_id: number) => {
        // With 10 achieved, a mean of 8 and user id 7, this is 8 + 8 * 0.2 = 9.6. A share of 0.8
        // then makes the target 12 where the indicator isn't money. The part from the mean gives a
        // target even to someone who achieved nothing.
        const expected = (totals.get(user_id) ?? 0) * 0.8 + mean * (0.1 + (user_id % 5) * 0.05)
        return [
          indicator,
          rounded(expected / reachedShares[place]!, indicator.isMoney ? HUNDRED_YUAN : 1),
        ] as const
      }
    })
    for (const [turn, member] of staff.entries()) {
      const values = plans.map(plan => plan(member.user_id))
      // Every fourth target is set by the owner, the others by the members themselves.
      setTarget(beforeMonth(turn % 4 === 3 ? owner_id : member.user_id, turn), member, month, values)
    }
    const everybody = staffOf(db, company_id).map(({ user_id }) => user_id)
    // Last month and the current one stay unconfirmed.
    if (monthsAgo > 1) confirmMonth(beforeMonth(owner_id, 45), company_id, month, everybody)
  }
}

function seedNextYear({ db, now }: Seeding): void {
  const acting = { db, now: new Date(now.getTime() - minutes(90)), user: { id: zhaoSan } }
  const indicators = openIndicators(db, brand)
  for (const [month, values] of [
    ['01', [11, 880 * HUNDRED_YUAN, 600 * HUNDRED_YUAN]],
    ['02', [22, 1500 * HUNDRED_YUAN, 1200 * HUNDRED_YUAN]],
  ] as const) {
    // The values are matched to the indicators by place, so their order has to be that of
    // `openIndicators`. Amounts are in cents: 880 * HUNDRED_YUAN is 88,000 yuan.
    const wanted = indicators.map((indicator, place) => [indicator, values[place]!] as const)
    setTarget(acting, memberOf(db, brand, zhaoSan)!, `${now.getFullYear() + 1}-${month}`, wanted)
  }
}

export default (seeding: Seeding): void => {
  seedCompany(seeding, brand, 7)
  seedCompany(seeding, store, 30)
  seedNextYear(seeding)
}

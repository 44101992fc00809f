/*
 * Gives three people of the brand appointments about their own leads, customers and contracts.
 * These are read back from the database, so the seeds named in `after` must have run. Each
 * person's records are brought into one shape of type, id and title, which `remind` turns into an
 * appointment on a day counted from now.
 */
import { ClueStatus } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { clues } from '../model/clues'
import { contracts } from '../model/contracts'
import { customers } from '../model/customers'
import { appointments, ReminderType } from '../model/reminders'
import { nth } from './clues/households'
import { brand } from './organisation'

export const after = ['clues', 'customers', 'contracts']

const meetings = [
  ['带上橡木和胡桃木色卡，上门量房', '10:00'],
  ['电话确认安装日期', '15:30'],
  ['约客户到店看人字拼实铺效果，提前准备好三款样板和地暖检测报告', '19:30'],
] as const

export default ({ db, now }: Seeding): void => {
  const company_id = brand
  for (const user_id of [7, 18, 5]) {
    const ownClues = clues(db)
      .list({ company_id, follower_id: user_id, status: ClueStatus.followed })
      .map(({ id, name }) => ({ type: ReminderType.clue, obj_id: id, title: name }))
    const ownCustomers = customers(db)
      .list({ company_id, follow_id: user_id })
      .map(({ id, name }) => ({ type: ReminderType.customer, obj_id: id, title: name }))
    const ownContracts = contracts(db)
      .list({ company_id, sign_id: user_id })
      .map(({ id, number }) => ({ type: ReminderType.contract, obj_id: id, title: `合同 - ${number}` }))

    const remind = (
      subject: { type: number; obj_id: number; title: string },
      days: number,
      place: number,
    ) => {
      // The place runs up to 19 while there are three meetings, so this relies on `nth` to accept
      // a place past the end.
      const [remark, time] = nth(meetings, place)
      const remind_at = stamp(daysFrom(now, days, time))
      // A meeting whose time has come counts as told. With data made at noon, today's 10:00 is
      // told and today's 15:30 is not.
      appointments(db).insert({
        ...subject,
        company_id,
        user_id,
        remind_at,
        remark,
        told: remind_at <= stamp(now),
      })
    }
    // Today and tomorrow each get one lead, one customer and one contract, at 10:00, 15:30 and
    // 19:30. Whoever has no second contract gets his lead at place 3 instead for tomorrow.
    for (const day of [0, 1])
      for (const [place, subjects] of [ownClues, ownCustomers, ownContracts].entries())
        remind(subjects[day] ?? nth(ownClues, 2 + day), day, place)
    // The owner has more than one page of what has passed.
    for (let days = 1; days <= (user_id === 7 ? 19 : 1); days++) remind(nth(ownClues, days), -days, days)
  }
}

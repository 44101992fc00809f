/*
 * Fills the workbench with targets of this month, reminders and approvals. Rows are inserted
 * straight into their tables with fixed ids and titles, and nothing is looked up first. Only the
 * dates depend on the moment of seeding.
 */
import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { approvals } from '../model/approvals'
import { appointments } from '../model/reminders'
import { targets } from '../model/targets'
import { brand, store } from './organisation'

/**
 * The three stand for different degrees of success: 3 of 2 is 150%, 12,345 of 20,575 is exactly
 * 60%, and the last is at nothing.
 */
const reached = [
  { obj_name: '签单数', unit: '单', target_total: 2, total: 3 },
  { obj_name: '销售额', unit: '元', target_total: 20_575, total: 12_345 },
  { obj_name: '回款', unit: '元', target_total: 15_000, total: 0 },
]

/**
 * The late 23:40 keeps today's third meeting ahead at nearly any hour the data is made.
 */
const meetings = [
  ['带上橡木和胡桃木色卡，上门量房', '10:00'],
  ['电话确认安装日期', '15:30'],
  ['约客户到店看人字拼实铺效果，提前准备好三款样板和地暖检测报告', '23:40'],
] as const

export default ({ db, now }: Seeding): void => {
  const month = day(now).slice(0, 7)
  // Id 0 stands in the list of people, so the team's row is written by the same loop as theirs.
  const team = 0
  for (const [company_id, people] of [
    [brand, [team, 7, 18, 5, 15, 16]],
    [store, [team, 30, 32, 7]],
  ] as const)
    for (const user_id of people)
      for (const target of reached) targets(db).insert({ company_id, user_id, month, ...target })

  const remind = (
    user_id: number,
    type: number,
    obj_id: number,
    title: string,
    days: number,
    place: number,
  ) => {
    const [remark, time] = meetings[place % meetings.length]!
    const remind_at = stamp(daysFrom(now, days, time))
    appointments(db).insert({ company_id: brand, user_id, type, obj_id, title, remind_at, remark })
  }
  for (const user of [7, 18, 5]) {
    // Inside this loop `day` is a number and hides the imported function, which is why the month
    // is worked out further up.
    for (const day of [0, 1])
      for (let place = 0; place < 3; place++)
        remind(user, 1 + (place % 3), 1 + place, ['林女士', '周女士', '吴先生'][place]!, day, place)
  }
  // More than one page of what has passed.
  for (let number = 1; number <= 19; number++) remind(7, 1, 28 + number, '许先生', -number, number)

  const ask = (
    type: number,
    title: string,
    user_id: number,
    waiting_user_ids: number[],
    days: number,
    status = 1,
  ) =>
    approvals(db).insert({
      company_id: brand,
      type,
      title,
      status,
      user_id,
      waiting_user_ids,
      created_at: stamp(daysFrom(now, -days, '16:20')),
    })
  // Person 7 is waited for in the first three, the third also waits for 18, and the last waits for
  // nobody.
  ask(1, '绿地香颂12幢 全屋实木地板', 5, [7], 1)
  ask(3, '客户拜访交通费', 16, [7], 2, 2)
  ask(2, '林女士 首付款', 5, [7, 18], 3)
  ask(1, '万科城市花园8幢 强化地板', 101, [], 6, 3)
}

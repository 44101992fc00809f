import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { appointments } from '../model/reminders'
import { brand } from './organisation'

const meetings = [
  ['带上橡木和胡桃木色卡，上门量房', '10:00'],
  ['电话确认安装日期', '15:30'],
  ['约客户到店看人字拼实铺效果，提前准备好三款样板和地暖检测报告', '23:40'],
] as const

export default ({ db, now }: Seeding): void => {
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
    for (const day of [0, 1])
      for (let place = 0; place < 3; place++)
        remind(user, 1 + (place % 3), 1 + place, ['林女士', '周女士', '吴先生'][place]!, day, place)
  }
  // More than one page of what has passed.
  for (let number = 1; number <= 19; number++) remind(7, 1, 28 + number, '许先生', -number, number)
}

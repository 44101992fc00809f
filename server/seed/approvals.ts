import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { approvals } from '../model/approvals'
import { brand } from './organisation'

export default ({ db, now }: Seeding): void => {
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
  ask(1, '绿地香颂12幢 全屋实木地板', 5, [7], 1)
  ask(3, '客户拜访交通费', 16, [7], 2, 2)
  ask(2, '林女士 首付款', 5, [7, 18], 3)
  ask(1, '万科城市花园8幢 强化地板', 101, [], 6, 3)
}

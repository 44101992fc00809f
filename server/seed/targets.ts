import type { Seeding } from '../frame/api'
import { day } from '../frame/time'
import { targets } from '../model/targets'
import { brand, store } from './organisation'

const reached = [
  { obj_name: '签单数', unit: '单', target_total: 2, total: 3 },
  { obj_name: '销售额', unit: '元', target_total: 20_575, total: 12_345 },
  { obj_name: '回款', unit: '元', target_total: 15_000, total: 0 },
]

export default ({ db, now }: Seeding): void => {
  const month = day(now).slice(0, 7)
  const team = 0
  for (const [company_id, people] of [
    [brand, [team, 7, 18, 5, 15, 16]],
    [store, [team, 30, 32, 7]],
  ] as const)
    for (const user_id of people)
      for (const target of reached) targets(db).insert({ company_id, user_id, month, ...target })
}

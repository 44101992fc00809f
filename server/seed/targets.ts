import type { Seeding } from '../frame/api'
import { day } from '../frame/time'
import { targets } from '../model/targets'
import { brand, store } from './organisation'

export const after = ['organisation']

const indicators = [
  { obj_name: '签单数', unit: '单' },
  { obj_name: '销售额', unit: '元' },
  { obj_name: '回款', unit: '元' },
]

type Progress = [total: number, target_total: number]

const team = 0

const figures: [company_id: number, user_id: number, ...Progress[]][] = [
  [brand, team, [46, 36], [486_200, 800_000], [271_500, 600_000]],
  [brand, 7, [3, 2], [12_345, 20_575], [0, 15_000]],
  [brand, 18, [5, 8], [148_000, 120_000], [72_400, 90_000]],
  [brand, 5, [8, 6], [96_800, 160_000], [51_200, 100_000]],
  [brand, 15, [1, 3], [8_600, 30_000], [8_600, 20_000]],
  [brand, 16, [3, 5], [58_900, 80_000], [63_000, 50_000]],
  [store, team, [15, 12], [182_600, 300_000], [120_800, 240_000]],
  [store, 30, [8, 6], [104_300, 170_000], [76_000, 140_000]],
  [store, 32, [6, 4], [61_500, 100_000], [39_800, 80_000]],
  [store, 7, [1, 2], [16_800, 30_000], [5_000, 20_000]],
]

export default ({ db, now }: Seeding): void => {
  const month = day(now).slice(0, 7)
  for (const [company_id, user_id, ...progress] of figures)
    for (const [place, [total, target_total]] of progress.entries())
      targets(db).insert({ company_id, user_id, month, total, target_total, ...indicators[place]! })
}

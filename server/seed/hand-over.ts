/*
 * Records how the work of the two people who resigned was handed to colleagues.
 */
import { handOvers } from '../areas/hand-over'
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { brand } from './organisation'

export const after = ['organisation']

export default ({ db, now }: Seeding): void => {
  // The hour is built from the days and stays between 10 and 17: 46 days gives 16:25. The
  // description stops before the heir, who is kept in heir_id.
  const handedOver = (resigned_id: number, heir_id: number, kind: string, count: string, days: number) =>
    handOvers(db).insert({
      company_id: brand,
      resigned_id,
      operator_id: 7,
      heir_id,
      type_name: `${kind}分配`,
      description: `将${count}${kind}分配给`,
      created_at: stamp(daysFrom(now, -days, `1${days % 8}:25`)),
    })
  handedOver(22, 16, '线索', '12条', 46)
  handedOver(22, 5, '客户', '4位', 46)
  handedOver(22, 103, '客户', '1位', 39)
  handedOver(21, 5, '线索', '3条', 10)
  handedOver(21, 18, '客户', '2位', 9)
}

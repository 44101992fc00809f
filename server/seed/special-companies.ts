/*
 * Founds two companies 300 days back, each with an owner who signs in with the same stored
 * password as person 7. That person must exist already, hence the wait for the organisation seed.
 * For each company the owner is inserted first and then named in the record that goes to
 * `foundCompany`.
 */
import { DECORATION_INDUSTRY, PLATFORM_COMPANY } from '../../src/utils/contract-codes'
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { foundCompany, people } from '../model/organisation'

// The two kinds of company whose contracts have rules of their own.

export const after = ['organisation']

export const platform = PLATFORM_COMPANY
export const decorator = 51

export default ({ db, now }: Seeding): void => {
  const founded = daysFrom(now, -300, '10:20')
  const { password } = people(db).get(7)!
  for (const [company_id, name, industry_id, user_id, ownerName] of [
    [platform, '示范平台', 10, 50, '冯九'],
    [decorator, '示范装饰', DECORATION_INDUSTRY, 51, '陈十'],
  ] as const) {
    // The phone comes to eleven digits only with an id of two digits: 50 gives 13800000050.
    people(db).insert({ id: user_id, phone: `138000000${user_id}`, password, company_id })
    const place = { province_id: 310000, city_id: 310100, area_id: 310104 }
    const company = {
      ...place,
      id: company_id,
      name,
      type: 1,
      user_id,
      industry_id,
      created_at: stamp(founded),
    }
    foundCompany(db, company, { name: ownerName, position: '总经理' })
  }
}

import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { DECORATION_INDUSTRY, PLATFORM_COMPANY } from '../model/contracts'
import { blankCompany, blankMember, companies, departments, members, people } from '../model/organisation'
import { addStarterTags } from '../model/system-tags'

// The two kinds of company whose contracts have rules of their own.

export const after = ['organisation', 'system-tags']

export const platform = PLATFORM_COMPANY
export const decorator = 51

export default ({ db, now }: Seeding): void => {
  const founded = daysFrom(now, -300, '10:20')
  const { password } = people(db).get(7)!
  for (const [company_id, name, industry_id, user_id, ownerName] of [
    [platform, '示范平台', 10, 50, '冯九'],
    [decorator, '示范装饰', DECORATION_INDUSTRY, 51, '陈十'],
  ] as const) {
    companies(db).insert({
      ...blankCompany,
      id: company_id,
      name,
      type: 1,
      user_id,
      industry_id,
      province_id: 310000,
      city_id: 310100,
      area_id: 310104,
      created_at: stamp(founded),
    })
    const root = departments(db).insert({ id: user_id, company_id, name, pid: 0, sort: 0, leader_ids: [] })
    people(db).insert({ id: user_id, phone: `138000000${user_id}`, password, company_id })
    members(db).insert({
      ...blankMember,
      company_id,
      user_id,
      name: ownerName,
      nickname: ownerName,
      role: 1,
      department_ids: [root.id],
      position: '总经理',
      job_at: day(founded),
    })
    addStarterTags(db, company_id)
  }
}

import type { Seeding } from '../frame/api'
import { hashed } from '../frame/sign-in'
import { daysFrom, stamp } from '../frame/time'
import { LinkAudit, links, LinkType } from '../model/links'
import { foundCompany, people } from '../model/organisation'
import { brand } from './organisation'

export const after = ['organisation', 'links']

// Two more dealers to whom the brand hands leads. They bear the ids of two of its people on purpose: whoever
// confuses a company with a person is found out.
const southStore = 7
export const eastStore = 15

const stores = [
  {
    id: southStore,
    name: '城南店',
    user_id: 57,
    owner: '沈建国',
    area_id: 310120,
    address: '南奉公路8509号',
  },
  { id: eastStore, name: '城东店', user_id: 58, owner: '顾海燕', area_id: 310115, address: '沪南路2229号' },
]

export default ({ db, now }: Seeding): void => {
  const password = hashed('demo1234')
  const created_at = stamp(daysFrom(now, -420, '10:20'))
  for (const { owner, ...store } of stores) {
    const { id: company_id, user_id } = store
    people(db).insert({ id: user_id, phone: `138000000${user_id}`, password, company_id })
    const company = { ...store, province_id: 310000, city_id: 310100, industry_id: 10, created_at }
    foundCompany(db, company, { name: owner, position: '店长' })
    links(db).insert({
      company_id: brand,
      authorize_company_id: company_id,
      type: LinkType.dealer,
      audit_status: LinkAudit.passed,
      in_force: true,
      user_id,
      approver_user_id: 7,
      reason: '',
      created_at,
      updated_at: created_at,
      authorize_time: created_at,
    })
  }
}

/*
 * Founds the three companies that the other seeds build on, with their departments, roles and
 * people. Small helpers fill in the blanks of each row, so the calls state just what is
 * particular. A person is an account with a phone and password, while a member is that person's
 * place in one company; one person can therefore work in two. The ids are fixed by hand, because
 * other seeds refer to them by number.
 */
import type { Seeding } from '../frame/api'
import { hashed } from '../frame/sign-in'
import { day, daysFrom, stamp } from '../frame/time'
import {
  blankCompany,
  blankMember,
  companies,
  departments,
  members,
  people,
  roles,
  type Company,
  type Department,
  type Member,
} from '../model/organisation'
import { everyPermission, permissionIds } from '../model/permissions'

/**
 * Other seeds import these ids, and some people carry nearby numbers, so a company id must not be
 * mistaken for a user id.
 */
export const brand = 12
export const store = 20
export const supplier = 13

/**
 * Role ids, shared by the roles and the members' role_ids below.
 */
const administrators = 1
const sales = 2
const partTime = 3
const shopStaff = 4
const afterSales = 5

/**
 * Empty because nothing here reads rows of another seed.
 */
export const after = []

export default ({ db, now, picture }: Seeding): void => {
  const created = (days: number) => stamp(daysFrom(now, -days, '10:20'))

  // The blank company comes first in the spread, so that whatever is given in more wins over it.
  const company = (id: number, name: string, user_id: number, more: Partial<Company>) =>
    companies(db).insert({ ...blankCompany, industry_id: 10, id, name, user_id, ...more })
  company(brand, '示范品牌', 7, {
    type: 1,
    province_id: 310000,
    city_id: 310100,
    area_id: 310112,
    staff_size: 3,
    address: '莘庄工业区申富路128号',
    created_at: created(620),
    service_phone: '02164880012',
  })
  // dealer_brand_rel_id is the id of the link by which the store is the brand's dealer. The links
  // seed inserts that link under 5, so the two numbers must change together.
  company(store, '示范门店', 30, {
    type: 2,
    staff_size: 1,
    province_id: 330000,
    city_id: 330100,
    area_id: 330106,
    address: '古墩路701号建材家居广场2楼B216',
    created_at: created(410),
    dealer_brand_rel_id: 5,
    shop_name: '示范品牌杭州西湖旗舰店',
    shop_province_id: 330000,
    shop_city_id: 330100,
    shop_area_id: 330106,
    shop_address_remarks: '2楼扶梯口右侧',
    service_phone: '4008001234',
    latitude: 30.2995,
    longitude: 120.1062,
    shop_facade_path: picture('shop'),
  })
  company(supplier, '示范供货', 40, {
    type: 1,
    staff_size: 2,
    province_id: 320000,
    city_id: 320400,
    area_id: 320412,
    address: '横林镇崔横东路66号',
    created_at: created(530),
  })

  // A pid of 0 marks the top department of a company. The others hang below it: 6 lies under 5,
  // and 5 under 1.
  const department = (
    id: number,
    company_id: number,
    name: string,
    pid: number,
    leader_ids: number[] = [],
  ): Department => departments(db).insert({ id, company_id, name, pid, sort: id, leader_ids })
  department(1, brand, '示范品牌', 0)
  department(2, store, '示范门店', 0)
  department(3, supplier, '示范供货', 0)
  department(5, brand, '销售部', 1, [18])
  department(6, brand, '一组', 5)
  department(9, brand, '售后部', 1)

  const role = (id: number, company_id: number, name: string, permission_ids: number[]) =>
    roles(db).insert({ id, company_id, name, permission_ids, system_role_id: 0 })
  const sources = ['cleanbuild', 'referral_officer', 'cooperative_partner']
  const everyday = ['money_back', ...sources, 'purchase']
  // Sales staff get these under data, whereas the shop staff get the same names under use.
  const withData = [
    'clue',
    'customer',
    'contract',
    'examine',
    'target_manage',
    'workon',
    'task_integral',
    'product',
  ]
  role(administrators, brand, '管理员', [...everyPermission])
  role(sales, brand, '销售', permissionIds({ use: everyday, data: withData }))
  // Clues and customers are granted for use alone, without the data part that full sales staff
  // have, and contracts are missing.
  role(
    partTime,
    brand,
    '兼职',
    permissionIds({
      use: ['clue', 'customer', 'examine', 'target_manage', 'task_integral', 'workon', ...sources],
    }),
  )
  role(
    afterSales,
    brand,
    '售后',
    permissionIds({ use: ['target_manage', 'workon'], view_with_price: ['supply_order'] }),
  )
  role(shopStaff, store, '导购', permissionIds({ use: [...everyday, ...withData] }))
  // These two carry company_id 0, so they belong to none of the companies founded above. Their ids
  // match those of two people, but roles and people are separate tables.
  role(101, 0, '店长', permissionIds({ use: everyday, data: withData, setting: ['clue', 'customer'] }))
  role(102, 0, '设计师', permissionIds({ use: ['customer', 'contract', 'examine', 'workon'] }))

  // Hashed once and shared by all accounts, which spares a hash for each person.
  const password = hashed('demo1234')
  // The id is padded to four digits, so person 7 has a phone ending in 0007 and person 101 one
  // ending in 0101. Distinct ids thus keep distinct phones.
  const person = (id: number, company_id: number, phone = `1380000${String(id).padStart(4, '0')}`) =>
    people(db).insert({ id, phone, password, company_id })
  // The job start is spread by user id, from 90 to 660 days ago: user 7 started 300 days ago.
  const member = (user_id: number, company_id: number, name: string, more: Partial<Member>) =>
    members(db).insert({
      ...blankMember,
      company_id,
      user_id,
      name,
      nickname: name,
      job_at: day(daysFrom(now, -30 * (3 + (user_id % 20)))),
      ...more,
    })
  // For someone new: creates the account and the first membership together. The account's own
  // company is the one joined here.
  const joins = (user_id: number, company_id: number, name: string, more: Partial<Member>) => {
    person(user_id, company_id)
    member(user_id, company_id, name, more)
  }

  // The owner has role 1 and no role_ids; the same goes for users 30 and 40, the owners of the
  // other companies.
  joins(7, brand, '王一', { role: 1, department_ids: [1], position: '总经理', sex: 1 })
  joins(18, brand, '周六', {
    department_ids: [5],
    role_ids: [administrators],
    superior_user_ids: [7],
    position: '销售总监',
    sex: 1,
  })
  joins(5, brand, '李二', {
    department_ids: [5],
    role_ids: [sales],
    superior_user_ids: [18],
    position: '高级销售顾问',
    sex: 2,
  })
  joins(15, brand, '赵三', { department_ids: [5], role_ids: [partTime], position: '兼职顾问', sex: 1 })
  joins(16, brand, '钱四', {
    department_ids: [5, 9],
    role_ids: [sales],
    superior_user_ids: [7],
    position: '售后主管兼华东大客户经理',
    sex: 2,
  })
  // Both have status 2 and a resignation time. The hand-overs of their work are dated after these
  // days, so moving one means moving the other.
  for (const [id, name, days] of [
    [21, '离职甲', 12],
    [22, '离职乙', 47],
  ] as const)
    joins(id, brand, name, {
      department_ids: [5],
      role_ids: [sales],
      position: '销售顾问',
      status: 2,
      resigned_time: stamp(daysFrom(now, -days, '18:05')),
    })
  // Ids run from 101 to 120. The first fifteen are in sales, and numbers 16 to 20 are part-time.
  for (let number = 1; number <= 20; number++)
    joins(100 + number, brand, `员工${String(number).padStart(2, '0')}`, {
      department_ids: [6],
      role_ids: [number > 15 ? partTime : sales],
      superior_user_ids: [18],
      position: '销售顾问',
      sex: 1 + (number % 2),
    })

  joins(30, store, '孙五', { role: 1, department_ids: [2], position: '店长', sex: 1 })
  joins(32, store, '吴七', { department_ids: [2], role_ids: [shopStaff], position: '导购', sex: 2 })
  // Users 7 and 32 already have accounts from joins, so they get a second membership through
  // member alone. Another joins would insert the same person id twice.
  member(7, store, '王一', { role: 2, department_ids: [2], position: '品牌驻店督导', sex: 1 })
  member(32, brand, '吴七', { department_ids: [9], role_ids: [afterSales], position: '售后专员', sex: 2 })
  joins(40, supplier, '郑八', { role: 1, department_ids: [3], position: '厂长', sex: 1 })
}

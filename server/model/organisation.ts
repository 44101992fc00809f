import type {
  CompanyRecord,
  DepartmentNode,
  LinkedCompany,
  SignedInUser,
  UserMenu,
} from '../../src/store/records/account'
import type { Right } from '../../src/store/records/rights'
import type { Database, Row, Table } from '../frame/database'
import { own } from '../frame/own'
import { refuse } from '../frame/refusal'
import { industryName } from './industries'
import { everyPermission, menuOf, storePermissions } from './permissions'
import { regionNames } from './regions'

// Who belongs to which company and what he may do there: every area asks this.

/** Somebody who can sign in, whatever companies he belongs to. */
export interface Person extends Row {
  phone: string
  /** The hash; empty until he has set one. */
  password: string
  /** The company that he was in last. */
  company_id: number
  /** Whether he wants no messages on his phone. */
  push_off?: boolean
}

type Shown = 'logo_url' | 'shop_facade_url' | 'region_name' | 'industry' | 'user' | 'mobile'
export type Company = Omit<CompanyRecord, Shown | 'latitude' | 'longitude'> & {
  latitude: number
  longitude: number
  /** Closed companies keep their records, but nobody can enter them. */
  closed: boolean
}

/** A person's place in one company. */
export interface Member extends Row {
  company_id: number
  user_id: number
  name: string
  nickname: string
  picture: string
  sex: number
  /** 1 to 3 for administrators, the owner has 1. */
  role: number
  department_ids: number[]
  superior_user_ids: number[]
  role_ids: number[]
  position: string
  job_at: string
  /** 1 active, 2 resigned. */
  status: number
  resigned_time: string
}

/** The one without a parent is the company itself. */
export interface Department extends Row {
  company_id: number
  pid: number
  name: string
  sort: number
  leader_ids: number[]
}

/** Roles without a company are the system's templates. */
export interface Role extends Row {
  company_id: number
  name: string
  permission_ids: number[]
  /** The template that it was made from. */
  system_role_id: number
}

export const blankCompany: Omit<Company, 'id' | 'name' | 'user_id'> = {
  type: 2,
  logo_path: '',
  staff_size: 1,
  province_id: 0,
  city_id: 0,
  area_id: 0,
  address: '',
  industry_id: 0,
  created_at: '',
  corpid: '',
  dealer_brand_rel_id: 0,
  shop_name: '',
  shop_province_id: 0,
  shop_city_id: 0,
  shop_area_id: 0,
  shop_address_remarks: '',
  service_phone: '',
  latitude: 0,
  longitude: 0,
  shop_facade_path: '',
  closed: false,
}

export const blankMember: Omit<Member, 'id' | 'company_id' | 'user_id' | 'name' | 'nickname'> = {
  picture: '',
  sex: 0,
  role: 0,
  department_ids: [],
  superior_user_ids: [],
  role_ids: [],
  position: '',
  job_at: '',
  status: 1,
  resigned_time: '',
}

export const people = (db: Database): Table<Person> => db.table('person')
export const companies = (db: Database): Table<Company> => db.table('company')
export const members = (db: Database): Table<Member> => db.table('member')
export const departments = (db: Database): Table<Department> => db.table('department')
export const roles = (db: Database): Table<Role> => db.table('role')

export const memberOf = (db: Database, company_id: number, user_id: number): Member | undefined =>
  members(db).find({ company_id, user_id })

export const staffOf = (db: Database, company_id: number): Member[] =>
  members(db).list({ company_id, status: 1 })

/**
 * The person's place in the company, if he still works there and, where he is to get work, holds the right that it
 * needs; else the call is refused.
 */
export function colleague(db: Database, company_id: number, user_id: number, right?: Right): Member {
  const member = memberOf(db, company_id, user_id)
  if (member?.status !== 1) throw refuse('该员工不存在或已离职')
  if (right && !mayUse(db, member, right)) throw refuse(`${member.name}没有使用该功能的权限，请选择其他员工`)
  return member
}

interface InCompany {
  db: Database
  company: Row
}

export function checkColleagues(
  { db, company }: InCompany,
  user_ids: readonly number[],
  right?: Right,
): void {
  for (const user_id of user_ids) colleague(db, company.id, user_id, right)
}

export function checkDepartments({ db, company }: InCompany, department_ids: readonly number[]): void {
  for (const id of department_ids) own(departments(db), id, company, '部门不存在或已删除')
}

export const isBrand = ({ type }: Company): boolean => type === 1

/** The name that a person has or had in a company. */
export const personName = (db: Database, company_id: number, user_id: number): string =>
  memberOf(db, company_id, user_id)?.name ?? ''

/** Makes a company with its root department, and its owner the first member. */
export function foundCompany(
  db: Database,
  fields: Pick<Company, 'name' | 'user_id' | 'created_at'> & Partial<Company>,
  owner: Pick<Member, 'name'> & Partial<Member>,
): Company {
  const company = companies(db).insert({ ...blankCompany, ...fields })
  const { id: company_id, name, user_id, created_at } = company
  const root = departments(db).insert({ company_id, pid: 0, name, sort: 0, leader_ids: [] })
  const place = { company_id, user_id, role: 1, department_ids: [root.id], job_at: created_at.slice(0, 10) }
  members(db).insert({ ...blankMember, ...place, nickname: owner.name, ...owner })
  return company
}

/** Names of a company's people, those who left included. */
export function namesOf(db: Database, company_id: number): (user_id: number) => string {
  const names = new Map(
    members(db)
      .list({ company_id })
      .map(member => [member.user_id, member.name]),
  )
  return user_id => names.get(user_id) ?? ''
}

/** The departments or roles with these ids, as replies name them. */
export const named = (rows: readonly (Department | Role)[], ids: readonly number[]) =>
  rows.filter(({ id }) => ids.includes(id)).map(({ id, name }) => ({ id, name }))

export const rootOf = (db: Database, company_id: number): Department =>
  departments(db).find({ company_id, pid: 0 })!

/** The department itself and all that stand below it. */
export function withSubdepartments(all: Department[], id: number): Set<number> {
  const found = new Set([id])
  for (const known of found) for (const { id, pid } of all) if (pid === known) found.add(id)
  return found
}

/** The people in these departments or below them, those who left included. */
export function peopleIn(db: Database, company_id: number, department_ids: readonly number[]): Set<number> {
  const all = departments(db).list({ company_id })
  const inside = new Set(department_ids.flatMap(id => [...withSubdepartments(all, id)]))
  const found = members(db).list({ company_id }, member => member.department_ids.some(id => inside.has(id)))
  return new Set(found.map(({ user_id }) => user_id))
}

export const ledBy = (all: Department[], user_id: number): number[] =>
  all.filter(({ leader_ids }) => leader_ids.includes(user_id)).map(({ id }) => id)

/** Ends a person's lead of these departments. */
export function stopLeading(db: Database, { company_id, user_id }: Member, department_ids: number[]): void {
  for (const { id, leader_ids } of departments(db).list({ company_id }))
    if (department_ids.includes(id) && leader_ids.includes(user_id))
      departments(db).update(id, { leader_ids: leader_ids.filter(leader => leader !== user_id) })
}

/** Puts a member into exactly these departments; he no longer leads those that he leaves. */
export function moveMember(db: Database, member: Member, department_ids: number[]): void {
  const left = member.department_ids.filter(id => !department_ids.includes(id))
  stopLeading(db, member, left)
  members(db).update(member.id, { department_ids })
}

export const departmentsLedBy = (db: Database, { company_id, user_id }: Member): number[] =>
  ledBy(departments(db).list({ company_id }), user_id)

export const leadsDepartment = (db: Database, member: Member): boolean =>
  departmentsLedBy(db, member).length > 0

export function departmentTree(db: Database, company_id: number): DepartmentNode[] {
  const all = departments(db).list({ company_id })
  const staff = staffOf(db, company_id)
  const node = ({ id, name, pid }: Department): DepartmentNode => {
    const inside = withSubdepartments(all, id)
    return {
      id,
      name,
      count: staff.filter(({ department_ids }) => department_ids.some(own => inside.has(own))).length,
      p_ids: pid,
      children: all
        .filter(below => below.pid === id)
        .sort((a, b) => a.sort - b.sort)
        .map(node),
    }
  }
  return all.filter(({ pid }) => pid === 0).map(node)
}

/** What a company can grant to its people. */
export const permissionsOf = (company: Company): ReadonlySet<number> =>
  isBrand(company) ? everyPermission : storePermissions

/** What the member's roles grant; administrators may do everything that the company can. */
export function menuFor(db: Database, member: Member): UserMenu {
  const offered = permissionsOf(companies(db).get(member.company_id)!)
  if (member.role > 0) return menuOf(offered)
  const granted = member.role_ids.flatMap(id => roles(db).get(id)?.permission_ids ?? [])
  return menuOf(new Set(granted.filter(id => offered.has(id))))
}

export const holds = ({ menu }: UserMenu, right: string): boolean =>
  Object.entries(menu).some(([key, actions]) => actions.some(action => `${key}_${action}` === right))

export const mayUse = (db: Database, member: Member, right: Right): boolean =>
  holds(menuFor(db, member), right)

/** The people whose records the member sees in a team's list: everybody's, those of whom he leads, or his own. */
export function teamOf(db: Database, member: Member, seesAll: boolean): Set<number> {
  const staff = members(db).list({ company_id: member.company_id })
  if (member.role > 0 || seesAll) return new Set(staff.map(({ user_id }) => user_id))
  const subordinates = staff.filter(({ superior_user_ids }) => superior_user_ids.includes(member.user_id))
  const led = peopleIn(db, member.company_id, departmentsLedBy(db, member))
  return new Set([member.user_id, ...subordinates.map(({ user_id }) => user_id), ...led])
}

/** Whose figures of a module the member may see: his own, his team's, every region's. */
export function viewsOf(db: Database, member: Member, seesAll: boolean): ('person' | 'team' | 'region')[] {
  if (member.role > 0) return ['person', 'team', 'region']
  return seesAll || leadsDepartment(db, member) ? ['person', 'team'] : ['person']
}

type Link = (path: string) => string

/** A company as others see it. */
export function linkedCompany(db: Database, id: number, link: Link): LinkedCompany {
  const company = companies(db).get(id)!
  const owner = memberOf(db, id, company.user_id)
  return {
    id,
    name: company.name,
    logo_url: link(company.logo_path),
    region_name: regionNames(company.province_id, company.city_id, company.area_id).join(''),
    user: { name: owner?.name ?? '', phone: people(db).get(company.user_id)?.phone ?? '' },
  }
}

export function companyRecord(db: Database, company: Company, link: Link): CompanyRecord {
  const { user, logo_url, region_name } = linkedCompany(db, company.id, link)
  const industry = industryName(company.industry_id)
  return {
    ...company,
    user,
    mobile: user.phone,
    logo_url,
    region_name,
    shop_facade_url: link(company.shop_facade_path),
    industry: industry ? { name: industry } : undefined,
  }
}

/** The member as his sign-in record shows him. */
export function personRecord(db: Database, member: Member, link: Link): SignedInUser {
  const all = departments(db).list({ company_id: member.company_id })
  const company = companies(db).get(member.company_id)!
  const { id, name, type, industry_id, province_id, city_id, area_id } = company
  return {
    id: member.user_id,
    name: member.name,
    nickname: member.nickname,
    phone: people(db).get(member.user_id)!.phone,
    picture: member.picture,
    picture_url: link(member.picture),
    sex: member.sex,
    position: member.position,
    job_at: member.job_at,
    department_ids: member.department_ids,
    department_name: member.department_ids.map(own => all.find(({ id }) => id === own)?.name ?? ''),
    superior_user_ids: member.superior_user_ids,
    company_id: id,
    company: { id, name, type, industry_id, province_id, city_id, area_id },
  }
}

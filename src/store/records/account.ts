import type { Named, Person, RegionIds } from './common'

/** A company; `type` is 1 for a brand, 2 for a store or dealer. */
export interface CompanyRecord extends Named, RegionIds {
  type: number
  /** The owner. */
  user_id: number
  mobile: string
  user: { name: string; phone: string }
  logo_path: string
  logo_url: string
  staff_size: number
  region_name: string
  address: string
  industry_id: number
  industry?: { name: string }
  created_at: string
  corpid: string
  /** The dealer whose store it is, by his id in his brand's list of dealers; 0 for none. */
  dealer_brand_rel_id: number
  /** Whether the store has dissolved the link to that brand, which then no longer keeps its place. */
  has_left_brand?: boolean
  shop_name: string
  shop_province_id: number
  shop_city_id: number
  shop_area_id: number
  shop_address_remarks: string
  service_phone: string
  latitude: number | string
  longitude: number | string
  shop_facade_path: string
  shop_facade_url: string
}

/** What every save of a company carries; the server keeps what a page leaves out. */
export interface CompanyToSave {
  type: number
  name: string
  staffSize: number
  address: string
  provinceId: number
  cityId: number
  industryId: number
  shopName: string
  servicePhone: string
  latitude: number | string
  longitude: number | string
  logoPath?: string
  areaId?: number
  shopProvinceId?: number
  shopCityId?: number
  shopAreaId?: number
  shopAddressRemarks?: string
  shopFacadePath?: string
}

/** The signed-in user, as his sign-in record holds him. */
export interface SignedInUser extends Named {
  nickname: string
  phone: string
  picture: string
  picture_url: string
  sex: number
  position: string
  job_at: string
  department_ids: number[]
  department_name?: string[]
  superior_user_ids?: number[]
  company_id: number
  company: Pick<CompanyRecord, 'id' | 'name' | 'type' | 'industry_id' | keyof RegionIds>
}

/** What the server gives at sign-in. Roles 1 to 3 are administrators; `is_manage` is 1 for who leads a department, else 2. */
export interface SignInRecord {
  token: string
  role: number
  is_manage: number
  first_login: number
  id: number
  user: SignedInUser
}

export interface Industry extends Named {
  children: (Named & { pid: number })[]
}

/** An industry with the group (`pid`) that it stands in. */
export interface IndustryPick extends Named {
  pid: number
  pname: string
}

/** A person of the staff listing. */
export interface StaffRecord extends Person {
  phone?: string
  position?: string
  picture: string
  department_ids: number[]
  /** The departments that the person leads. */
  competent_department_ids?: number[]
  department_rel?: Named[]
  /** Whether he leads the listed department. */
  isManager?: boolean
}

/** A node of the department tree; the root (`p_ids` 0) is the company itself. */
export interface DepartmentNode extends Named {
  count: number
  p_ids: number | string
  children: DepartmentNode[]
  /** Added to a single pick of the department picker. */
  companyName?: string
}

/** A person as the user detail gives him. */
export interface StaffDetail extends SignedInUser {
  role?: Named[]
  superior_name?: string[]
  /** Only of who has left. */
  resigned_time?: string
}

export interface StaffToSave {
  /** The empty text for a new person. */
  id: number | string
  name: string
  nickname: string
  phone: string
  departmentIds: number[]
  position: string
  jobAt: string
  picture: string
  /** Left out while it isn't known. */
  sex: number | undefined
  superiorUserIds: number[]
  userRoleIds: number[]
}

/** Who has a role. */
export type RoleMember = Named & Partial<Person>

export interface RoleRecord extends Named {
  num: number
  user?: RoleMember[]
  /** 1 when the sweeps of its people go to the lead pool. */
  is_pool?: number
}

/** A template of the system, from which a role can start; `status` is 1 when the company has taken it over. */
export interface SystemRole extends Named {
  status: number
}

/** A node of the permission tree: category, feature module, action. */
export interface PermissionNode extends Named {
  pid: number
  key: string
  description: string | null
  type: number
  icon_path: string
  icon_url: string
  children?: PermissionNode[]
}

/** What a user is granted: category keys, and the action keys of each module key. */
export interface UserMenu {
  category: string[]
  menu: Record<string, string[]>
}

export interface RoleDetails extends Named {
  permission: PermissionNode[]
  permission_ids: number[]
  user: RoleMember[]
}

export interface RoleToSave {
  /** The empty text for a new role. */
  id: number | string
  name: string
  /** The template that was taken over just now. */
  systemRoleId: number | undefined
  userIds: number[]
  permissionIds: number[]
}

/** A company as the one side of a link sees the other. */
export interface LinkedCompany extends Named {
  logo_url: string
  region_name: string
  user: { name: string; phone: string }
}

/**
 * A link by which `company` lets `authorize_company` see its goods and leads; `status` 1 is in force. A list of
 * links carries only the other one of the two.
 */
export interface AuthLink {
  id: number
  /** The stamp on its card: 1 passed, 2 refused. */
  isPass?: number
  type: number
  status: number
  created_at: string
  authorize_time: string
  company?: LinkedCompany
  authorize_company?: LinkedCompany
}

/** An application for a link; `audit_status` is 1 waiting, 2 passed, 3 refused. */
export interface AuthRequest extends AuthLink {
  company: LinkedCompany
  authorize_company: LinkedCompany
  audit_status: number
  updated_at: string
  reason: string
  user: { name: string; phone: string }
  approver_user?: { name: string }
}

export interface AdminRecord extends Person {
  /** 1 for the owner. */
  type: number
}

export interface ResignedMember extends Person {
  phone: string
  resigned_time: string
  department_rel: Named[]
  client_num: number
  clue_num: number
}

/** A hand-over of what a person who left still held. */
export interface InheritRecord {
  id: number
  created_at: string
  operator_user_name: string
  type_name: string
  description: string
  assignee_user_name: string
}

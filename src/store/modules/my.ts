/*
 * Holds what the pages about staff, departments, roles and company links share, and declares their
 * calls. Most actions only pass a reply back; getAddressBook, getDepartmentList and getAdminList
 * also store what they read. Pickers and detail pages exchange records through the selection
 * fields, which one page sets and another reads and clears. The rights of the signed-in user
 * arrive as a tree, from which setUserRightList also derives the flat list of granted keys.
 */
import { reactive } from 'vue'
import { entry, get, post, type Payload } from '../call'
import type {
  AdminRecord,
  AuthLink,
  AuthRequest,
  CompanyRecord,
  CompanyToSave,
  DepartmentNode,
  InheritRecord,
  PermissionNode,
  ResignedMember,
  RoleDetails,
  RoleMember,
  RoleRecord,
  RoleToSave,
  StaffRecord,
  StaffToSave,
  SystemRole,
  UserMenu,
} from '../records/account'
import type { Named, PageData } from '../records/common'

/** What a picker of people hands over: a person (`user_id` as its id again), or a department. */
export type Contact = Named & Partial<Omit<StaffRecord & DepartmentNode, 'id' | 'name'> & { user_id: number }>
export type CommonFunctions = { name: string; children: PermissionNode[] }

const state = reactive({
  /** The staff last listed for the address book. */
  addressBook: [] as StaffRecord[],
  /** The department tree: a list whose only element is the company. */
  departmentList: [] as DepartmentNode[],
  // What the pickers hand back, and take over as the present choice: one record, or a list of them.
  selectedDepartment: '' as DepartmentNode | DepartmentNode[] | '',
  selectedContacts: '' as Contact | Contact[] | '',
  selectedRole: [] as RoleRecord[],
  /** Whose figures the workbench's data briefing shows; the picker takes them over as the present choice. */
  briefingContacts: '' as Contact[] | '',
  /** The department that the address book opens next. */
  tempDepartmentId: '' as number | '',
  // Records that a list hands to its detail page.
  authDetail: {} as Partial<AuthLink>,
  approveDetail: {} as Partial<AuthRequest>,
  adminList: [] as AdminRecord[],
  // The role that is being edited.
  members: [] as RoleMember[],
  featureList: [] as PermissionNode[],
  permissionsList: [] as number[],
  // What the signed-in user may do.
  userRightList: [] as PermissionNode[],
  userRightListCommon: {} as Partial<CommonFunctions>,
  /** Module key, "_" and action key of everything granted; null as long as that isn't known. */
  authList: null as string[] | null,
})

const mutations = {
  // The list is taken over without a copy, so the stored staff are the same objects as those in
  // the reply that getAddressBook returns.
  setAddressBook(staff: StaffRecord[]) {
    state.addressBook = staff
  },
  // A missing or null tree becomes an empty list, so that readers can walk it without a test.
  // Element 0, the company, may therefore be absent.
  setDepartment(tree?: DepartmentNode[] | null) {
    state.departmentList = tree ?? []
  },
  // One record or a list replaces the former choice as a whole, and the empty text means that
  // nothing is chosen. A reader has to know which of the shapes its picker hands back.
  setSelectedDepartment(picked: DepartmentNode | DepartmentNode[] | '') {
    state.selectedDepartment = picked
  },
  clearSelectedDepartment() {
    state.selectedDepartment = ''
  },
  setSelectedContacts(picked: Contact | Contact[] | '') {
    state.selectedContacts = picked
  },
  clearSelectedContacts() {
    state.selectedContacts = ''
  },
  // Kept apart from `selectedContacts`, so that clearing an ordinary choice of people doesn't
  // change whose figures the briefing shows.
  setBriefingContacts(picked: Contact[] | '') {
    state.briefingContacts = picked
  },
  // Here "nothing chosen" is an empty list, unlike the empty text for departments and contacts. An
  // empty list is truthy, so test its length.
  setSelectedRole(roles: RoleRecord[]) {
    state.selectedRole = roles
  },
  clearSelectedRole() {
    state.selectedRole = []
  },
  setTempDepId(id: number | '') {
    state.tempDepartmentId = id
  },
  clearTempDepId() {
    state.tempDepartmentId = ''
  },
  setAdminList(admins: AdminRecord[]) {
    state.adminList = admins
  },
  // There is no clearing mutation for this record or for `approveDetail`; an empty object passed
  // in does that, which is why the parameter is partial.
  setAuthDetail(link: Partial<AuthLink>) {
    state.authDetail = link
  },
  setApproveDetail(request: Partial<AuthRequest>) {
    state.approveDetail = request
  },
  // The role being edited is spread over `members`, `featureList` and `permissionsList`, each with
  // its own setter and clearer. When another role is opened, all three have to be set or cleared,
  // or parts of the former one remain.
  setMembers(members: RoleMember[]) {
    state.members = members
  },
  setFeatureList(modules: PermissionNode[]) {
    state.featureList = modules
  },
  setPermissionsList(ids: number[]) {
    state.permissionsList = ids
  },
  clearMembers() {
    state.members = []
  },
  clearFeatureList() {
    state.featureList = []
  },
  clearPermissionsList() {
    state.permissionsList = []
  },
  // Expects three levels: categories, their modules, and the actions of those. A module with key
  // `crm` and actions `add` and `del` yields `crm_add` and `crm_del`; a module without actions
  // yields nothing. A missing tree gives an empty `authList`, not null, so "nothing granted" stays
  // distinct from "not known yet".
  setUserRightList(tree?: PermissionNode[] | null) {
    // A deep copy, because the loops below fill in missing `children` and must not change the
    // caller's tree. It goes through JSON, so only plain data survives.
    const copy = JSON.parse(JSON.stringify(tree ?? [])) as PermissionNode[]
    const granted: string[] = []
    for (const category of copy) {
      // Absent or null `children` become empty lists in the kept copy too, which lets readers of
      // `userRightList` iterate on both levels without a test.
      category.children ??= []
      for (const module of category.children) {
        module.children ??= []
        // The category isn't part of the key, so modules in different categories need different
        // keys to be told apart here.
        for (const action of module.children) granted.push(`${module.key}_${action.key}`)
      }
    }
    // Both fields are replaced only after the whole walk, so that a malformed tree that throws
    // leaves the former rights untouched.
    state.userRightList = copy
    state.authList = granted
  },
  clearUserRightList() {
    state.userRightList = []
  },
  setUserRightListCommon(common: CommonFunctions) {
    state.userRightListCommon = common
  },
  clearUserRightListCommon() {
    state.userRightListCommon = {}
  },
}

/**
 * Defaults for lists that are wanted whole: the first page, with room for 65535 entries. What a
 * longer list holds beyond that isn't in the reply.
 */
const everything = { size: 65535, page: 1 }

const listStaff = get<PageData<StaffRecord>>('/account/user/index/list', {
  defaults: { ...everything, searchVal: '', status: 1 },
}).send('size', 'page', 'searchVal', 'status', 'departmentId')
const listDepartments = get<DepartmentNode[]>('/account/user/department/list').send('searchVal')
const listAdmins = get<AdminRecord[]>('/account/company/auth/getAdminList').send()

/**
 * `noCache` steers getAddressBook alone; it isn't among the fields that listStaff sends.
 */
type StaffPayload = Payload<'size' | 'page' | 'searchVal' | 'status' | 'departmentId' | 'noCache'>

const actions = {
  /** Marks who leads the listed department, and keeps the list unless `noCache` is set. */
  async getAddressBook({ noCache, ...payload }: StaffPayload = {}) {
    const reply = await listStaff(payload)
    // Without data there is nothing to mark, and the address book keeps the staff listed before.
    if (!reply?.data) return reply
    reply.data.list ??= []
    // Without a `departmentId` this is NaN, which equals nothing, so nobody is marked as manager.
    const department = Number(payload.departmentId)
    // Ids are compared as numbers because either side may be text: for department '12', a person
    // with competent departments 3 and '12' is marked. The double negation turns a missing list
    // into false, so `isManager` is set on every person, with `noCache` too.
    for (const person of reply.data.list)
      person.isManager = !!person.competent_department_ids?.some(id => Number(id) === department)
    // Callers that list staff for their own use set `noCache`, so that the address book on another
    // page isn't replaced.
    if (!noCache) mutations.setAddressBook(reply.data.list)
    return reply
  },
  editUser: entry<unknown, StaffToSave>('/account/user/index/addOrUpdate', '通讯录').send(
    'name',
    'phone',
    'nickname',
    'departmentIds',
    'position',
    'jobAt',
    'picture',
    'sex',
    'superiorUserIds',
    'userRoleIds',
    'id',
  ),
  delStaff: post('/account/user/index/updateStatus').send('id'),
  // The code is good for one change only, so that a second try has to be known.
  changePhone: entry('/account/user/index/updatePhone', '个人信息里的手机').send(
    'phone',
    'verifyCode',
    'smsCodeKey',
  ),

  /** Answers with the tree itself, not with the reply. */
  async getDepartmentList(payload: Payload<'searchVal'> = {}) {
    const reply = await listDepartments(payload)
    // No reply at all gives undefined and leaves the stored tree alone, which differs from a reply
    // whose data is null: that one empties the tree.
    if (!reply) return undefined
    // A search answers with a part of the tree only. Storing it would leave other pages with an
    // incomplete company, so it just goes to the caller.
    if (!payload.searchVal) mutations.setDepartment(reply.data)
    return reply.data
  },
  batchMove: post('/account/user/department/batchMove').send('id', 'department'),
  setSupervisor: post('/account/user/department/setSupervisor').send('id', 'userIds'),
  editDepartment: entry('/account/user/department/addOrUpdate', '通讯录').send(
    'id?',
    'name',
    'sort?',
    'pid?',
  ),
  delDepartment: post('/account/user/department/delete').send('id'),

  getresignedList: get<PageData<ResignedMember>>('/account/user/index/resignedList', {
    defaults: everything,
  }).send('size', 'page', 'searchVal'),
  getCensusList: get<{ clue_num: number; client_num: number; order_num: number }>(
    '/account/user/index/inheritanceDataStatList',
  ).send('id>user_id'),
  getRecordList: get<PageData<InheritRecord>>('/account/user/index/inheritanceRecordList').send(
    'size',
    'page',
    'id>user_id',
  ),
  sureDistri: post('/manage/clue/index/resignInherit').send('resignUid', 'inheritUid', 'ids'),
  sureDistriCli: post('/manage/customer/mall/resignInherit').send('resignUid', 'inheritUid', 'ids'),
  sureDistriMan: post('/account/user/index/addInheritedData').send(
    'resignUids',
    'inheritUid',
    'objType',
    'objIds',
  ),

  getRoleList: get<RoleRecord[]>('/account/user/role/list').send('searchVal'),
  getSystemRoleList: get<SystemRole[]>('/account/user/role/getSystemList').send(),
  getPermissionsList: get<PermissionNode[]>('/account/user/role/getPermissionsList').send(),
  getUserMenuList: get<UserMenu>('/account/user/role/getUserMenuList').send(),
  getRoleDetails: get<RoleDetails>('/account/user/role/details').send('id'),
  addOrUpdateRole: entry<unknown, RoleToSave>('/account/user/role/addOrUpdate', '角色管理').send(
    'id',
    'name',
    'systemRoleId',
    'userIds',
    'permissionIds',
  ),
  deleteRole: post('/account/user/role/delete').send('id'),
  unbindRole: post('/account/user/role/unbind').send('id', 'userIds'),

  getStatList: get<{ apply_num: number; approve_num: number; brand_num: number; dealer_num: number }>(
    '/account/company/auth/getStatList',
  ).send(),
  getAuthList: get<PageData<AuthLink>>('/account/company/auth/list', { defaults: everything }).send(
    'size',
    'page',
    'searchVal',
    'action',
    'type',
    'status',
  ),
  downstreamListAPI: get<PageData<Named & { picture_url?: string }>>(
    '/account/company/dealer/downstreamList',
  ).send('size', 'page', 'searchVal'),
  getMyApproveList: get<PageData<AuthRequest>>('/account/company/auth/getApproveList', {
    defaults: everything,
  }).send('size', 'page', 'searchVal', 'action', 'status'),
  addAuthCompany: entry('/account/company/auth/add', '“我的申请”').send('id', 'type', 'action'),
  cancelAuthCompany: post('/account/company/auth/cancel').send('id'),
  approveAuth: post('/account/company/auth/approve').send('id', 'auditStatus', 'reason'),
  // Stores the admins only on code 0, so a refused request doesn't wipe the list on screen; the
  // reply is returned either way.
  async getAdminList() {
    const reply = await listAdmins()
    if (reply?.code === 0) mutations.setAdminList(reply.data)
    return reply
  },
  changeBoss: post('/account/company/auth/transfer').send('userId', 'verifyCode', 'smsCodeKey'),
  delSuperAdmin: post('/account/company/auth/deleteAdmin').send('userId'),
  addSuperAdmin: post('/account/company/auth/addAdmin').send('userIds'),

  getComoanyDetail: get<CompanyRecord>('/account/company/index/details').send('id'),
  editComoanyDetail: post<unknown, CompanyToSave>('/account/company/index/update').send(
    'type',
    'name',
    'logoPath',
    'staffSize',
    'address',
    'provinceId',
    'cityId',
    'areaId',
    'industryId',
    'shopName',
    'shopProvinceId',
    'shopCityId',
    'shopAreaId',
    'shopAddressRemarks',
    'servicePhone',
    'latitude',
    'longitude',
    'shopFacadePath',
  ),
  companyCancel: post('/account/company/index/cancel').send('smsCodeKey', 'verifyCode'),

  getAppPlusStatusAPI: get<{ is_open: number }>('/framework/push/appPush/getSetting').send(),
  setAppPlusStatusAPI: post('/framework/push/appPush/updateSetting').send('isOpen'),
}

/**
 * These are functions, not values, because the mutations replace the objects in the state: each
 * call reads the present one, and a computed value that calls them follows the change.
 */
const getters = {
  getUserRightList: () => state.userRightList,
  getUserRightListCommon: () => state.userRightListCommon,
}

export default { state, mutations, actions, getters }

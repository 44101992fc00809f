/*
 * Declares the server calls about customers, from their list and detail to follow-ups, tags,
 * sources, collaborators and statistics. Nearly all of them just turn a payload into request
 * fields and hand the reply back. The customer list alone also leaves its data in the state, where
 * the customers last listed can be read without another call. The status marker moves only through
 * the mutations; no action here touches it.
 */
import { reactive } from 'vue'
import { entry, get, post } from '../call'
import type { SystemTagRecord } from '../records/clues'
import type { DayCount, LogLine, Named, NamedCount, PageData, TrendDay } from '../records/common'
import type {
  AmountSection,
  Collaborator,
  ConditionTag,
  CustomerConfig,
  CustomerDetail,
  CustomerExpense,
  CustomerFollowUps,
  CustomerNews,
  CustomerReceivables,
  CustomerRecord,
  CustomerSource,
  CustomerTagGroup,
  CustomerToSave,
  FollowTag,
} from '../records/customers'

/**
 * Both fields begin anew when another token comes, as the store's index writes their first values
 * back.
 */
const state = reactive({
  /** The customers last listed. */
  clientsInfo: [] as CustomerRecord[],
  /** "add" once the customer form has saved, until the list has read again. */
  clientStatus: '',
})

const mutations = {
  // Replaces the list and doesn't add to it: once page 2 has been read, only the customers of page
  // 2 are here.
  setClientsInfo(customers: CustomerRecord[]) {
    state.clientsInfo = customers
  },
  // The marker stays until it is cleared or a new token comes, so whoever acts on it has to clear
  // it as well.
  setClientStatus(marker: string) {
    state.clientStatus = marker
  },
  clearClientStatus() {
    state.clientStatus = ''
  },
}

/**
 * These names are in snake_case already and go out unchanged, so a caller has to spell them the
 * same way. A list such as `tag_ids` [3, 5] travels as "3,5".
 */
const listCustomers = get<PageData<CustomerRecord>>('/manage/customer/mall/getList').send(
  'page',
  'size',
  'address_id',
  'user_id',
  'cooperation_follow_user_id',
  'self',
  'contract_num_mini',
  'contract_num_max',
  'receivables_money_mini',
  'receivables_money_max',
  'activity_id',
  'source_ids',
  'tag_ids',
  'condition_tag_ids',
  'order_field',
  'order_type',
  'search',
  'data_type',
  'resign_uid',
  'recommend_id',
  'source_type_id',
  'source_id',
  'recommend_is_deal',
  'is_deal',
)

/**
 * The spelling of a payload name differs from call to call: `getClientFollow` reads `customer_id`,
 * the cooperation calls read `customerId` and `getDynamicList` reads `id`, though they all send
 * `customer_id`. A value under an undeclared name isn't sent. `getAddFollow` declares no `id`, so
 * it is never taken for an edit and its entry goes along each time; `getNewClient` goes out
 * without the entry when it is given an id.
 */
const actions = {
  // Looks for the list itself, not at the code: an empty list empties the state, while a reply
  // without a list, or no reply, leaves the customers listed before.
  async getClientPageList(payload: Parameters<typeof listCustomers>[0] = {}) {
    const reply = await listCustomers(payload)
    if (reply?.data?.list) mutations.setClientsInfo(reply.data.list)
    return reply
  },
  getClientDetail: get<CustomerDetail>('/manage/customer/mall/detail').send('id'),
  getDistributionConfigListApi: get<AmountSection[]>(
    '/manage/customer/stat/getDistributionConfigList',
  ).send(),
  updateDistributionConfigApi: post('/manage/customer/stat/updateDistributionConfig').send('list>data'),
  getDynamicList: get<CustomerNews>('/manage/customer/dynamic/getList').send(
    'id>customer_id',
    'page',
    'size',
    'type',
  ),
  getNewClient: entry<unknown, CustomerToSave>('/manage/customer/mall/addOrUpdate', '客户列表').send(
    'id',
    'name',
    'mobile',
    'wechat',
    'remark',
    'source_type_id',
    'source_id',
    'type',
    'tag',
    'source_type_name',
    'source_name',
  ),
  getSourceList: get<SystemTagRecord[]>('/manage/clue/systemTag/getList').send('type'),
  getAddFollow: entry('/manage/customer/follow/addOrUpdate', '跟进记录').send(
    'type',
    'content',
    'file_path',
    'customer_id',
    'address',
    'longitude',
    'latitude',
  ),
  getClientFollow: get<CustomerFollowUps>('/manage/customer/follow/getList').send(
    'customer_id',
    'type',
    'page',
  ),

  getTagLists: get<ConditionTag[]>('/manage/customer/conditionTag/getList').send(),
  getCommonTagLists: get<CustomerTagGroup[]>('/manage/customer/tag/getList').send(),
  addCommonTagLists: entry('/manage/customer/tag/addOrUpdate', '标签列表').send('id', 'name', 'pid'),
  delCommonTagLists: post('/manage/customer/tag/delete').send('id'),
  /** Takes all condition tags at once. */
  editConditionTag: post('/manage/customer/conditionTag/addOrUpdate').sendAs((tags: ConditionTag[]) => tags),
  delConditionTag: post('/manage/customer/conditionTag/delete').send('id'),
  getSources: get<CustomerSource[]>('/manage/customer/source/getList').send(),
  mallTop: post('/manage/customer/mall/updateTop').send('id'),
  followTag: get<FollowTag[]>('/manage/customer/followTag/getList').send(),
  addFollowTag: entry('/manage/customer/followTag/addOrUpdate', '标签列表').send('id', 'name'),
  delFollowTag: post('/manage/customer/followTag/delete').send('id'),
  operate: get<{ list: LogLine[] }>('/manage/customer/operate/getList').send('customer_id'),
  checkName: post<{ name: string }[]>('/manage/customer/mall/checkName', { acts: false }).send('name'),
  addTag: post('/manage/customer/mall/addTag').send('add_tag_ids', 'customer_id'),
  getContractReceivablesList: get<CustomerReceivables>(
    '/manage/customer/mall/getContractReceivablesList',
  ).send('customer_id'),

  getStatisticsCustomerList: get<DayCount[]>('/manage/customer/stat/getBriefingList').send('dataType'),
  getDistributionList: get<(NamedCount & { per: number | string })[]>(
    '/manage/customer/stat/getDistributionList',
  ).send('data_type', 'index', 'time_type', 'time_range>time'),
  getTrendList: get<{ arr?: Named[]; statList?: TrendDay[] }>('/manage/customer/stat/getTrendList').send(
    'type',
    'data_type',
    'time_type',
    'time',
  ),
  addOperate: post('/manage/customer/operate/add', { acts: false }).send('customer_id', 'log_type'),

  configUpdate: post('/manage/customer/config/addOrUpdate').send(
    'id',
    'option',
    'contractApproveFlowId',
    'receivablesApproveFlowId',
  ),
  configDetail: get<CustomerConfig>('/manage/customer/config/detail').send(),
  customAddCooperationAPI: post('/manage/customer/cooperation/add').send('userIds', 'userName', 'customerId'),
  customCooperationListAPI: post<Collaborator[]>('/manage/customer/cooperation/getList', {
    acts: false,
  }).send('customerId'),
  customDeleteCooperationAPI: post('/manage/customer/cooperation/delete').send('userId', 'customerId'),
  getReimburseList: get<CustomerExpense[]>('/manage/customer/reimburse/getReimburseList').send('id'),
}

/**
 * The index joins these actions and mutations with those of the other modules, so a name that is
 * in use elsewhere makes both definitions run.
 */
export default { state, mutations, actions }

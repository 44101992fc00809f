/*
 * Declares the calls for contracts and shares one marker, which tells other pages what was just
 * submitted for approval. The actions neither set nor clear the marker; whoever submits or reads a
 * list again has to call the mutations. Replies go straight back to the caller and aren't stored.
 */
import { reactive } from 'vue'
import { entry, get, post } from '../call'
import type { LogLine } from '../records/common'
import type {
  ContractDetail,
  ContractList,
  ContractStage,
  ContractTab,
  ContractToSave,
  Waiver,
} from '../records/contracts'

const state = reactive({
  /** What was just submitted for approval, until its list has read again. */
  listStatContract: '' as 'contract' | 'collection' | '' | undefined,
})

const mutations = {
  // Without an argument this stores undefined, not the empty text, so a reader should test for a
  // kind or for truth rather than compare with ''.
  setListStatContract(kind?: 'contract' | 'collection') {
    state.listStatContract = kind
  },
  clearListStatContract() {
    state.listStatContract = ''
  },
}

/**
 * Field names have to be passed exactly as each call lists them, and the spelling varies: the list
 * takes `data_type`, but getContractStat and updateStatusContract take `dataType`, and
 * `refundMoney` stands next to the `service_money` style of addContract.
 */
const actions = {
  getMallGetListContract: get<ContractList>('/manage/contract/mall/getList').send(
    'page',
    'size',
    'order_field',
    'order_type',
    'number',
    'title',
    'garden_id',
    'status',
    'self',
    'sign_id',
    'sign_at',
    'money_mini',
    'money_max',
    'cooperation_follow_user_id',
    'data_type',
    'customer_id',
    'updated_time_type',
    'updated_time_range',
    'type',
  ),
  getContractDetail: get<ContractDetail>('/manage/contract/mall/detail').send('id'),
  addContract: entry<{ id: number; number: string }, ContractToSave>(
    '/manage/contract/mall/addOrUpdate',
    '合同列表',
    { defaults: { id: '' }, books: true },
  ).send(
    'id',
    'title',
    'type',
    'sign_id',
    'sign_at',
    'money',
    'basics_file_path',
    'is_first',
    'customer_id',
    'first_price',
    'pay_file_path',
    'pay_type',
    'data',
    'remark',
    'service_money',
    'ensure_money',
    'no_approve',
  ),
  getContractStat: get<{ stat_list: ContractTab[] }>('/manage/contract/mall/stat').send('dataType'),
  getApproveInfo: get<{ flow_id: number }>('/manage/contract/mall/getApproveInfo').send(),
  getContractOperate: get<{ list: LogLine[] }>('/manage/contract/operate/getList').send('id'),
  updateStatusContract: post<unknown, ContractStage & { id: number; dataType: number }>(
    '/manage/contract/mall/updateStatus',
  ).send('id', 'status', 'refundMoney', 'dataType'),
  updateMoney: entry<unknown, Waiver>('/manage/contract/mall/updateMoney', '合同金额', { books: true }).send(
    'id',
    'reductionMoney',
  ),
  addEffect: post<unknown, { id: number }>('/manage/contract/mall/addEffect').send('id'),
}

export default { state, mutations, actions }

import { reactive } from 'vue'
import { entry, formEncoded, get, post } from '../call'
import type { Named, PageData } from '../records/common'
import type {
  CreditLineChange,
  DealerRegionPolicy,
  DealerStoreRecord,
  DepositDecision,
  DepositFlow,
  DistributorRecord,
  PromiseAddress,
  ReceivingAccount,
  WalletChange,
} from '../records/dealers'

const state = reactive({
  /** A dealer's coins were changed by hand; his list hasn't read again yet. */
  coinDistrbutorStatus: false,
})

const mutations = {
  setCoinDistrbutorStatus(changed: boolean) {
    state.coinDistrbutorStatus = changed
  },
  clearCoinDistrbutorStatus() {
    state.coinDistrbutorStatus = false
  },
}

const actions = {
  companyListApi: get<PageData<DistributorRecord>>('/account/company/dealer/list').send(
    'page',
    'size',
    'searchVal',
  ),
  addOrUpdateCompany: entry('/account/company/dealer/addOrUpdate', '经销商列表', formEncoded).send(
    'name',
    'thirdId',
    'phone',
    'regionIds',
    'address',
    'contractStartTime',
    'contractEndTime',
    'saleId',
    'id',
  ),
  companyDetail: get<DistributorRecord>('/account/company/dealer/detail').send('id'),
  storeListApi: get<PageData<DealerStoreRecord>>('/account/company/dealer/storeList').send(
    'page',
    'size',
    'searchVal',
    'id',
  ),
  addOrUpdateStore: entry('/account/company/dealer/addOrUpdateStore', '门店列表', formEncoded).send(
    'name',
    'storeName',
    'phone',
    'regionIds',
    'address',
    'status',
    'contacts',
    'dealerId',
    'id',
    'industryId',
    'servicePhone',
    'shopFacadePath',
    'latitude',
    'longitude',
  ),
  storeDetail: get<DealerStoreRecord>('/account/company/dealer/storeDetail').send('id'),

  updateCreditLineAPI: entry<unknown, CreditLineChange>(
    '/account/company/deposit/updateCreditLine',
    '资金记录',
    formEncoded,
  ).send('num', 'id', 'type', 'voucherPicture'),
  depositList: get<PageData<DepositFlow>>('/account/company/deposit/list', formEncoded).send(
    'year',
    'id',
    'type',
    'accountType',
    'auditStatus',
    'page',
    'size',
    'walletType',
    'flowType',
  ),
  depositAudit: post<unknown, DepositDecision>('/account/company/deposit/audit', formEncoded).send(
    'id',
    'status',
    'reason',
    'walletType',
  ),
  depositAccountList: get<ReceivingAccount[]>('/account/company/deposit/accountList', formEncoded).send(),
  depositDetail: get<DepositFlow>('/account/company/deposit/detail', formEncoded).send('id'),
  /** A transfer with its vouchers, and the brand's change of a dealer's pre-deposit. */
  preDepositRechargeAPI: entry<
    unknown,
    WalletChange & { certificatePaths?: string[]; account?: ReceivingAccount }
  >('/account/company/deposit/preDepositRecharge', '资金记录', formEncoded).send(
    'amount',
    'id',
    'type',
    'certificatePaths',
    'account',
    'flowType',
    'walletType',
  ),
  getCompanyListApi: get<Named[]>('/account/company/index/list').send('mobile'),
  getPoliciesListAPI: get<DealerRegionPolicy[]>('/manage/purchase/policies/getList').send('name'),
  setPoliciesAddOrUpdateAPI: post('/manage/purchase/policies/addOrUpdate').send(
    'userIds',
    'regionIds',
    'superiorId',
    'superior',
  ),
  setPromiseAddressApi: post('/manage/purchase/address/addPromiseAddress').send(
    'cityId',
    'provinceId',
    'areaId',
    'address',
    'companyId',
  ),
  getPromiseAddressApi: get<PromiseAddress>('/manage/purchase/address/getPromiseAddress').send('companyId'),
  /** The brand's change of a dealer's wallet by hand. */
  preDepositRechargeApi: entry<unknown, WalletChange & { account: ''; remarks: string }>(
    '/account/company/deposit/preDepositRecharge',
    '资金记录',
  ).send('amount', 'id', 'type', 'account', 'remarks', 'flowType', 'walletType'),
  getFlowTypeAPI: get<Named[]>('/account/company/deposit/flowType').send('type'),
}

export default { state, mutations, actions }

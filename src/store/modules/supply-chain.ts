/*
 * Declares the requests of a brand about its dealers: their companies and stores, deposits and
 * credit lines, regional policies and agreed addresses. Nothing is stored here, so each page works
 * with the reply it receives. Part of the requests pass formEncoded as their options, and the
 * others go without it.
 */
import { entry, formEncoded, get, post } from '../call'
import type { Named, PageData } from '../records/common'
import type {
  AgreedAddressToSave,
  BookedChange,
  CreditLineChange,
  DealerRegionPolicy,
  DealerStoreRecord,
  DealerToSave,
  DepositDecision,
  DepositFlow,
  DistributorRecord,
  PromiseAddress,
  ReceivingAccount,
  Recharge,
  RegionStaffToSave,
  StoreToSave,
} from '../records/dealers'

/**
 * preDepositRechargeAPI and preDepositRechargeApi differ in the case of two letters and share one
 * path, but not their form. The first passes formEncoded and sends certificatePaths; the second
 * does without it and sends remarks and walletType. Picking the wrong one still reaches the same
 * path, with other fields. Where formEncoded is needed together with books, both are spread into
 * one options object, since the builder takes a single one. The id in storeListApi stands beside
 * the paging fields, while storeDetail sends nothing but an id.
 */
const actions = {
  companyListApi: get<PageData<DistributorRecord>>('/account/company/dealer/list').send(
    'page',
    'size',
    'searchVal',
  ),
  addOrUpdateCompany: entry<unknown, DealerToSave>(
    '/account/company/dealer/addOrUpdate',
    '经销商列表',
    formEncoded,
  ).send(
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
  addOrUpdateStore: entry<unknown, StoreToSave>(
    '/account/company/dealer/addOrUpdateStore',
    '门店列表',
    formEncoded,
  ).send(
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
    '信用额度',
    { ...formEncoded, books: true },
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
  depositAudit: entry<unknown, DepositDecision>(
    '/account/company/deposit/audit',
    '充值审核',
    formEncoded,
  ).send('id', 'status', 'reason', 'walletType'),
  depositAccountList: get<ReceivingAccount[]>('/account/company/deposit/accountList', formEncoded).send(),
  depositDetail: get<DepositFlow>('/account/company/deposit/detail', formEncoded).send('id'),
  preDepositRechargeAPI: entry<unknown, Recharge>(
    '/account/company/deposit/preDepositRecharge',
    '充值记录或余额',
    { ...formEncoded, books: true },
  ).send('amount', 'id', 'type', 'certificatePaths', 'account', 'flowType'),
  getCompanyListApi: get<Named[]>('/account/company/index/list').send('mobile'),
  getPoliciesListAPI: get<DealerRegionPolicy[]>('/manage/purchase/policies/getList').send('name'),
  setPoliciesAddOrUpdateAPI: post<unknown, RegionStaffToSave>('/manage/purchase/policies/addOrUpdate').send(
    'userIds',
    'regionIds',
    'superiorId',
    'superior',
  ),
  setPromiseAddressApi: post<unknown, AgreedAddressToSave>('/manage/purchase/address/addPromiseAddress').send(
    'cityId',
    'provinceId',
    'areaId',
    'address',
    'companyId',
  ),
  getPromiseAddressApi: get<PromiseAddress>('/manage/purchase/address/getPromiseAddress').send('companyId'),
  /** The brand's change of a dealer's wallet by hand. */
  preDepositRechargeApi: entry<unknown, BookedChange>(
    '/account/company/deposit/preDepositRecharge',
    '该经销商的明细',
    { books: true },
  ).send('amount', 'id', 'type', 'account', 'remarks', 'flowType', 'walletType'),
  getFlowTypeAPI: get<Named[]>('/account/company/deposit/flowType').send('type'),
}

/**
 * State and mutations stay empty but present, which gives this module the same shape as the ones
 * that do keep state.
 */
export default { state: {}, mutations: {}, actions }

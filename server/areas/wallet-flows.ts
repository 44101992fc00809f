import type { PageData } from '../../src/store/records/common'
import type { DepositFlow } from '../../src/store/records/dealers'
import {
  DepositAccountType,
  DepositAuditStatus,
  DepositChangeType,
  WalletType,
} from '../../src/utils/wallet-codes'
import { checkRight, refuse, type Api, type Call } from '../frame/api'
import { mapPage, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { flowRecord, statementTime } from '../model/dealer-replies'
import { dealersFor, ownDealer } from '../model/dealers'
import { flows, isIncoming, type Flow } from '../model/wallet-flows'

const readers = ['recharge_use', 'deposit_manage_use'] as const

const listFields = {
  ...paging,
  // The dealer.
  id: read.id().optional(),
  year: read.whole(1000, 9999).optional(),
  type: read.oneOf(Object.values(DepositChangeType)).optional(),
  account_type: read.oneOf(Object.values(DepositAccountType)).optional(),
  audit_status: read.oneOf(Object.values(DepositAuditStatus)).optional(),
  wallet_type: read.oneOf(Object.values(WalletType)).optional(),
  flow_type: read.whole(1, 999).optional(),
}

/** The dealers whose flows the user reads as a buyer. */
const payingDealers = ({ db, company, may }: Call) => (may('recharge_use') ? dealersFor(db, company.id) : [])

/**
 * A company may both buy and supply. The finance pages name a dealer or a subject and get the flows of its dealers;
 * the coin pages name neither and get its own, a brand's with those of its dealers.
 */
function listedFlows(input: read.Input<typeof listFields>, call: Call): Flow[] {
  const { db, company, may } = call
  const { id, type, audit_status, wallet_type, flow_type } = input
  const flowsOf = (company_id: number, dealer_id?: number) =>
    flows(db).list({ company_id, dealer_id, type, audit_status, wallet_type, flow_type })
  if (id || flow_type) {
    checkRight(call, 'deposit_manage_use')
    return flowsOf(company.id, id && ownDealer(call, id).id)
  }
  return [
    ...payingDealers(call).flatMap(dealer => flowsOf(dealer.company_id, dealer.id)),
    ...(may('deposit_manage_use') ? flowsOf(company.id) : []),
  ]
}

export default (api: Api): void => {
  api.get('/account/company/deposit/list', readers, listFields, (input, call): PageData<DepositFlow> => {
    const { year, account_type } = input
    const found = listedFlows(input, call)
      .filter(flow => !year || statementTime(flow).startsWith(String(year)))
      .filter(flow => !account_type || isIncoming(flow) === (account_type === DepositAccountType.in))
    // The lists of applications show when each was filed, a statement when it was booked.
    const listsApplications = input.flow_type || input.type
    const ordered = sorted(found, listsApplications ? flow => flow.created_at : statementTime)
    return mapPage(paged(ordered, input), flow => flowRecord(call, flow))
  })

  api.get('/account/company/deposit/detail', readers, { id: read.id() }, ({ id }, call): DepositFlow => {
    const flow = flows(call.db).get(id)
    const isKeeper = flow?.company_id === call.company.id && call.may('deposit_manage_use')
    const isPayer = payingDealers(call).some(dealer => dealer.id === flow?.dealer_id)
    if (!flow || !(isKeeper || isPayer)) throw refuse('记录不存在或已删除')
    return flowRecord(call, flow)
  })
}

/*
 * Reads the contract form and decides whether its terms may be stored. `formFields` bounds the
 * single values; `checkedTerms` then renames the list fields and checks references, completeness
 * and, for a contract in force, agreement with its bookings. The stored contract travels along as
 * `before`, so that several checks can pass over values that did not change. `checkedTerms` only
 * returns the terms, and storing them is up to the caller.
 */
import { DECORATION_INDUSTRY, PLATFORM_COMPANY } from '../../../src/utils/contract-codes'
import { own, refuse, type Call } from '../../frame/api'
import * as read from '../../frame/read'
import { inYuan } from '../../model/amounts'
import { contractBalance } from '../../model/balances'
import { collections, payTypeIds } from '../../model/collections'
import { communities } from '../../model/communities'
import {
  communityOf,
  hasFirstPayment,
  isInForce,
  type Contract,
  type ContractTerms,
} from '../../model/contracts'
import { permittedCustomer } from '../../model/customer-access'
import { colleague, type Company } from '../../model/organisation'
import { checkNotAhead } from '../../model/periods'
import { chosenRegion } from '../../model/region-choice'

/** Only the community and the region have ids behind their texts. */
function idsBehind(field: string, ids: number[]): number[] {
  // A garden keeps its first id at most, and a 0 is dropped: [12, 5] becomes [12], and [0] becomes
  // [].
  if (field === 'garden') return ids.slice(0, 1).filter(Boolean)
  // For the address and the two times, ids that were sent are discarded.
  if (field !== 'area') return []
  // The ids of a region are always returned in the order province, city, area.
  const { province_id, city_id, area_id } = chosenRegion(ids)
  return [province_id, city_id, area_id]
}

/**
 * Zeros are let through while reading, because the cleaning in `idsBehind` depends on `field` and
 * can only follow once the whole entry is read.
 */
const extraField = read
  .record({
    name: read.text(20),
    field: read.oneOf(['garden', 'area', 'address', 'begin_time', 'end_time']),
    value: read.text(200),
    type: read.oneOf([1, 2, 3]),
    obj_id: read.list(read.id().or(0), 3),
  })
  .map(entry => ({ ...entry, obj_id: idsBehind(entry.field, entry.obj_id) }))

/**
 * The defaults of 0 for `first_price` and `pay_type` mean that nothing was given. They pass here
 * and are refused in `checkComplete` only where the terms have a first payment.
 */
export const formFields = {
  customer_id: read.id().required('请关联客户'),
  title: read.text(50).called('合同标题'),
  type: read.whole(1, 8).called('合同类型'),
  sign_id: read.id().required('请选择签约人'),
  sign_at: read.date().called('签约时间').required('请选择签约时间'),
  money: read.money().called('合同总金额').required('请填写合同总金额'),
  service_money: read.money().called('品牌服务费').or(0),
  ensure_money: read.money().called('市场保证金').or(0),
  is_first: read.oneOf([1, 2]).or(1),
  first_price: read.money().called('首笔收款').or(0),
  pay_type: read.oneOf(payTypeIds).or(0),
  basics_file_path: read.storedPaths(9),
  pay_file_path: read.storedPaths(9),
  data: read.list(extraField, 4),
  remark: read.text(200).called('备注'),
}

/** The form starts with type 1 even where it doesn't offer it. */
function typesOf({ id, industry_id }: Company): number[] {
  // The industry is tested first, so it decides even for the platform company.
  if (industry_id === DECORATION_INDUSTRY) return [1, 6, 7]
  return id === PLATFORM_COMPANY ? [1, 8, 3, 4, 5] : [1, 2, 3, 4, 5]
}

function checkComplete({ company, now }: Call, terms: ContractTerms, before?: Contract): void {
  // A stored type is accepted unchanged even if the company isn't offered it. A new contract has
  // no `before`, so its type and signing date are both checked.
  if (terms.type !== before?.type && !typesOf(company).includes(terms.type)) throw refuse('请选择合同类型')
  if (terms.sign_at !== before?.sign_at) checkNotAhead(terms.sign_at, now, '签约时间')
  if (company.id === PLATFORM_COMPANY && [1, 8].includes(terms.type)) {
    if (!terms.service_money) throw refuse('请填写品牌服务费并大于0')
    if (!terms.ensure_money) throw refuse('请填写市场保证金并大于0')
  }
  // What follows concerns the first payment only, so further checks for all contracts belong above
  // this line.
  if (!hasFirstPayment(terms)) return
  if (!terms.first_price) throw refuse('请输入定金/首笔收款')
  if (!terms.pay_type) throw refuse('请选择客户付款方式')
  // A first payment equal to the total passes: 1000 of 1000 is accepted, 1001 is refused.
  if (terms.first_price > terms.money) throw refuse('定金/首笔收款不能超过合同总金额')
}

/** What stays as it was isn't checked again: the signer may have left since. */
function checkReferences(call: Call, terms: ContractTerms, before?: Contract): void {
  const { db, company } = call
  if (terms.customer_id !== before?.customer_id) permittedCustomer(call, terms.customer_id)
  if (terms.sign_id !== before?.sign_id) colleague(db, company.id, terms.sign_id)
  // A community is looked up whenever the terms name one, changed or not.
  if (communityOf(terms)) own(communities(db), communityOf(terms), company, '小区不存在或已删除')
}

/** An edit of a contract in force must agree with what has been booked on it. */
function checkBooked({ db }: Call, terms: ContractTerms, before: Contract): void {
  const { owed, pending } = contractBalance(db, before)
  // What is no longer owed has been collected or waived, and pending collections are added to it.
  // With 1000 in the contract, 600 owed and 200 pending, the least is 1000 - 600 + 200 = 600, so
  // 600 is accepted and 599 refused.
  const least = before.money - owed + pending
  if (terms.money < least) throw refuse(`合同金额不能低于已收、审批中和已减免的合计 ${inYuan(least)}`)
  // A price without a first payment counts as 0, so changing a price that has no effect isn't
  // refused.
  const firstPayment = (of: ContractTerms) => (hasFirstPayment(of) ? of.first_price : 0)
  if (firstPayment(terms) !== firstPayment(before))
    throw refuse('合同已生效，不能修改首笔收款，请通过添加收款登记')
  // One collection is enough to fix the customer, whatever its status.
  const hasCollections = collections(db).find({ company_id: before.company_id, contract_id: before.id })
  if (hasCollections && terms.customer_id !== before.customer_id) throw refuse('合同已有回款，不能更换客户')
}

/** The terms of a new contract, or of a stored one `before` the form was saved. */
export function checkedTerms(
  call: Call,
  form: read.Input<typeof formFields>,
  before?: Contract,
): ContractTerms {
  const {
    basics_file_path: basics_file_paths,
    pay_file_path: pay_file_paths,
    data: extra_fields,
    ...plain
  } = form
  const terms: ContractTerms = { ...plain, basics_file_paths, pay_file_paths, extra_fields }
  checkReferences(call, terms, before)
  checkComplete(call, terms, before)
  // Before a contract is in force, its amount, first payment and customer may still change freely
  // within the checks above.
  if (before && isInForce(before)) checkBooked(call, terms, before)
  return terms
}

/*
 * Defines the contract form from blank or stored record through its checks to the terms that are
 * saved. The company and the contract type decide together which types, fees and extra fields
 * apply, and the same small predicates serve the rules and, for fees, the saving. Extra fields are
 * flat in the form but travel as a list of named entries, so extraFields and formOfContract must
 * agree on their names. The agency's days are put in order by a separate call, which has to come
 * before contractTerms.
 */
import type { useChecks } from '@/flows/checks'
import type { CompanyRecord } from '@/store/records/account'
import type { Named } from '@/store/records/common'
import type { ContractField, ContractRecord, ContractToSave } from '@/store/records/contracts'
import { dayText } from '@/utils/dates'
import { fromCents, toCents, type Amount } from '@/utils/money'
import { getUrlRelativePath } from '@/utils/form'
import { isDecorator, isPlatform } from '@/utils/rights'
import { isNull } from '@/utils/text'

type Company = Pick<CompanyRecord, 'id' | 'industry_id'>

/**
 * An agency has two codes: 8 takes the place of 2 in the platform's list of types.
 */
export const [SERVICE, AGENCY, PLATFORM_AGENCY] = [1, 2, 8]
export const [NO_FIRST_PAYMENT, FIRST_PAYMENT] = [1, 2]

export function contractTypes(company: Company): Named[] {
  // Asked before the platform check, so a company that is both gets only these two types.
  if (isDecorator(company))
    return [
      { id: 6, name: '代理合同' },
      { id: 7, name: '服务合同' },
    ]
  return [
    { id: SERVICE, name: '服务合同' },
    { id: isPlatform(company) ? PLATFORM_AGENCY : AGENCY, name: '代理合同' },
    { id: 3, name: '采购合同' },
    { id: 4, name: '产品合同' },
    { id: 5, name: '其他' },
  ]
}

/** The platform's own company takes fees with its contracts, and no first payment. */
export const asksFees = (company: Company, type: number): boolean =>
  isPlatform(company) && [0, SERVICE, PLATFORM_AGENCY].includes(type)

/**
 * Governs the checks of the agency fields; extraFields does not ask it and goes by the type alone.
 */
export const asksExtras = (company: Company, type: number): boolean =>
  !isDecorator(company) && !isPlatform(company) && [SERVICE, AGENCY].includes(type)

/**
 * Each call builds new arrays, so two forms never share their lists. The casts are needed because
 * ContractForm is derived from this object, and a bare empty array or undefined would not tell
 * what may be put in later.
 */
export const blankContract = (signer: Named, customer?: ContractRecord['client']) => ({
  title: '',
  customer,
  type: SERVICE,
  signer: { id: signer.id, name: signer.name },
  sign_at: dayText(),
  money: '',
  service_money: '',
  ensure_money: '',
  is_first: NO_FIRST_PAYMENT,
  first_price: '',
  pay_type: 0,
  remark: '',
  /** The stored paths of the pictures, and the addresses at which the stored ones are seen. */
  basics_file_path: [] as string[],
  pay_file_path: [] as string[],
  vouchers: [] as string[],
  receipts: [] as string[],
  garden: undefined as number | undefined,
  gardenName: '',
  area: [] as number[],
  areaName: '',
  address: '',
  begin_time: '',
  end_time: '',
})

/**
 * A field added to blankContract becomes part of this type, and formOfContract then has to fill it
 * as well.
 */
export type ContractForm = ReturnType<typeof blankContract>

/**
 * Missing amounts and the number 0 become "", so the field looks empty; others pass through cents
 * to get one uniform notation.
 */
const amountText = (amount: Amount) => (amount ? fromCents(toCents(amount)) : '')

export function formOfContract(contract: ContractRecord, user: Named): ContractForm {
  // One stored list serves twice: as addresses to show the pictures and, made relative, as paths
  // to save. On loading, both have the same order and length.
  const { basics_file_path: vouchers = [], pay_file_path: receipts = [] } = contract
  // Finds an extra field by its key, not by its place. A contract without it gives undefined,
  // which becomes "" or an empty list below.
  const extra = (name: string) => contract.data_list?.find(({ field }) => field === name)
  const text = (name: string) => extra(name)?.value ?? ''
  return {
    title: contract.title,
    customer: contract.client,
    type: contract.type,
    signer: { id: contract.sign_id, name: contract.sign_name ?? user.name },
    sign_at: contract.sign_at,
    money: amountText(contract.money),
    service_money: amountText(contract.service_money),
    ensure_money: amountText(contract.ensure_money),
    is_first: contract.is_first,
    first_price: amountText(contract.first_price),
    pay_type: contract.pay_type,
    remark: contract.remark,
    basics_file_path: vouchers.map(getUrlRelativePath),
    pay_file_path: receipts.map(getUrlRelativePath),
    vouchers,
    receipts,
    garden: extra('garden')?.obj_id?.[0],
    gardenName: text('garden'),
    area: extra('area')?.obj_id ?? [],
    areaName: text('area'),
    address: text('address'),
    begin_time: text('begin_time'),
    end_time: text('end_time'),
  }
}

/** Only what is on the screen is checked. */
export function contractRules(company: Company, form: () => ContractForm) {
  // The form is fetched anew on every call, so the rules judge its present state and not the one
  // at their creation.
  const lacksFee = (fee: string) => asksFees(company, form().type) && toCents(fee) <= 0
  const isAgency = () => asksExtras(company, form().type) && form().type === AGENCY
  // The platform takes no first payment, so is_first may hold 2 there without demanding a price or
  // a way of payment.
  const hasFirstPayment = () => !isPlatform(company) && form().is_first === FIRST_PAYMENT
  // Each rule gives its message when the field fails and a falsy value otherwise. The keys matter
  // too, since ContractChecks takes its names from them.
  return {
    customer: () => !form().customer?.id && '请关联客户',
    type: () => !form().type && '请选择合同类型',
    signer: () => !form().signer.id && '请选择签约人',
    sign_at: () => !form().sign_at && '请选择签约时间',
    service_money: () => lacksFee(form().service_money) && '请填写品牌服务费并大于0',
    ensure_money: () => lacksFee(form().ensure_money) && '请填写市场保证金并大于0',
    // Tests for an empty text only: "0" is a filled string and passes, unlike the fees, which are
    // compared in cents.
    money: () => !form().money && '请填写合同总金额',
    // The first id stands for the whole choice, so [0, 0, 0] counts as no region.
    area: () => isAgency() && !form().area[0] && '请选择代理地区',
    address: () => isAgency() && isNull(form().address) && '请填写详细地址',
    begin_time: () => isAgency() && !form().begin_time && '请选择合同开始时间',
    end_time: () => isAgency() && !form().end_time && '请选择正确的合同结束时间',
    first_price: () => hasFirstPayment() && toCents(form().first_price) <= 0 && '请输入定金/首笔收款',
    pay_type: () => hasFirstPayment() && !form().pay_type && '请选择客户付款方式',
  }
}

export type ContractChecks = ReturnType<typeof useChecks<keyof ReturnType<typeof contractRules>>>

/** An agency whose end lies before its start gets the two days the right way round. */
export function orderAgencyDays(form: ContractForm): void {
  const { type, begin_time, end_time } = form
  // Compares the days as text, which matches their order in time for "yyyy-MM-dd": "2030-01-01"
  // sorts before "2031-01-01" and the two are swapped. An empty end sorts before any filled start,
  // so the swap counts on both days being filled.
  if (type === AGENCY && end_time < begin_time)
    Object.assign(form, { begin_time: end_time, end_time: begin_time })
}

/**
 * Picks the entries by type: a service contract sends garden and address, an agency of type 2
 * region, address and both days. Any other type, 8 included, sends none, even if the form still
 * holds values from an earlier choice.
 */
function extraFields(form: ContractForm): ContractField[] {
  const text = (name: string, field: 'address' | 'begin_time' | 'end_time') => ({
    name,
    field,
    type: 1,
    value: form[field],
    obj_id: [],
  })
  const address = text('详细地址', 'address')
  if (form.type === SERVICE) {
    // No chosen garden gives an empty list, from which formOfContract reads undefined again.
    const obj_id = form.garden ? [form.garden] : []
    return [{ name: '服务小区/乡村', field: 'garden', type: 2, value: form.gardenName, obj_id }, address]
  }
  if (form.type !== AGENCY) return []
  return [
    { name: '代理地区', field: 'area', type: 3, value: form.areaName, obj_id: form.area },
    address,
    text('合同开始时间', 'begin_time'),
    text('合同结束时间', 'end_time'),
  ]
}

/** The form as it is saved. */
export function contractTerms(company: Company, form: ContractForm): Omit<ContractToSave, 'no_approve'> {
  const { title, type, sign_at, money, is_first, first_price, pay_type, remark } = form
  // An amount left in the form after a change of type is not sent: with type 3 a fee of "5.00" is
  // saved as "".
  const fee = (amount: string) => (asksFees(company, type) ? amount : '')
  // The names differ from the form's: customer and signer shrink to their ids, and a missing
  // customer becomes 0. The picture addresses stay behind, only the paths are sent.
  return {
    title,
    type,
    customer_id: form.customer?.id ?? 0,
    sign_id: form.signer.id,
    sign_at,
    money,
    service_money: fee(form.service_money),
    ensure_money: fee(form.ensure_money),
    is_first,
    first_price: amountText(first_price),
    pay_type,
    basics_file_path: form.basics_file_path,
    pay_file_path: form.pay_file_path,
    data: extraFields(form),
    remark,
  }
}

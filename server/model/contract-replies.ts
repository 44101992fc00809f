/*
 * Turns stored contracts and collections into the records that the app shows. Amounts are held in
 * cents and pass through `fromCents` on the way out, and stored file paths pass through the call's
 * `link`. What is collected, owed or waived isn't worked out here: a contract comes with its
 * balance, while a collection looks its contract up in a ledger. Neither function checks whether
 * the user may see the record, so callers settle that first.
 */
import type { CollectionRecord, ContractRecord } from '../../src/store/records/contracts'
import { fromCents } from '../../src/utils/money'
import type { Call } from '../frame/api'
import type { Balance, Ledger } from './balances'
import { collectionStatusNames, payTypeNames, type Payment } from './collections'
import { blankTerms, contractStatusNames, extraField, isConcluded, type Contract } from './contracts'
import { customers } from './customers'
import { memberOf } from './organisation'

/**
 * `balance` must be this contract's own, since nothing here compares the two.
 */
export function contractRecord(call: Call, contract: Contract, balance: Balance): ContractRecord {
  const { db, link, may } = call
  const { id, number, title, type, status, sign_id, sign_at, is_first, pay_type, first_id } = contract
  // Who only books collections finds a contract by its name and sums.
  const isOpen = may('contract_use')
  // Without the right, files, extra fields, address and remark are read from the blank terms and
  // come out empty, while title, signer and sums still come from `contract`. A new field that such
  // users mustn't see has to be read from `papers`.
  const papers = isOpen ? contract : blankTerms
  const customer = customers(db).get(contract.customer_id)!
  // Until it is concluded the two names differ: one in approval has `status_name` 审批中 but
  // `index_name` 未生效; once signed, both are the same.
  const status_name = contractStatusNames[status]!
  return {
    id,
    number,
    title,
    type,
    status,
    status_name,
    index_name: isConcluded(contract) ? status_name : '未生效',
    client: { id: customer.id, name: customer.name, mobile: isOpen ? customer.mobile : '' },
    sign_id,
    sign_name: memberOf(db, contract.company_id, sign_id)?.name,
    sign_at,
    money: fromCents(contract.money),
    receivables: fromCents(balance.collected),
    unreceivables: fromCents(balance.owed),
    reduction_money: fromCents(balance.waived),
    service_money: fromCents(contract.service_money),
    ensure_money: fromCents(contract.ensure_money),
    is_first,
    first_price: fromCents(contract.first_price),
    pay_type,
    basics_file_path: papers.basics_file_paths.map(link),
    pay_file_path: papers.pay_file_paths.map(link),
    data_list: papers.extra_fields,
    address: extraField(papers, 'address')?.value,
    remark: papers.remark,
    first_id,
  }
}

/**
 * The sum owed is that of the whole contract, not of this payment.
 */
export function collectionRecord({ db, link }: Call, payment: Payment, ledger: Ledger): CollectionRecord {
  const { id, number, type, status, refuse_reason, approve_id, return_time, remark } = payment
  // The ledger must hold the contract under the payment's customer, or reading its fields below
  // throws. The inner `id` is the contract's and hides the payment's.
  const contract = ledger.contractsOf(payment.customer_id).find(({ id }) => id === payment.contract_id)!
  return {
    id,
    number,
    type,
    type_name: payTypeNames[type]!,
    status,
    status_name: collectionStatusNames[status]!,
    refuse_reason,
    approve_id,
    money: fromCents(payment.money),
    return_time,
    contract: {
      id: contract.id,
      title: contract.title,
      number: contract.number,
      money: fromCents(contract.money),
      unreceivables: fromCents(ledger.ofContract(contract).owed),
    },
    customer: { id: payment.customer_id, name: customers(db).get(payment.customer_id)!.name },
    file_path: payment.file_paths.map(link),
    remark,
  }
}

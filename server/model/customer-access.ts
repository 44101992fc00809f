import { checkRight, own, refuse, type Call } from '../frame/api'
import * as read from '../frame/read'
import { collections, type Payment } from './collections'
import { contracts, type Contract } from './contracts'
import { customers, isServedBy, type Customer } from './customers'
import { teamOf } from './organisation'

// A customer, a contract or a collection is changed by those who serve the customer or made the record, and by their
// leaders. Who holds the module's right to all data sees the others too, and may add to them, but not change them.

/** With 1 a list asks for the user's own records; with 2 or none for all that he may see. */
export const dataType = read.oneOf([1, 2]).optional()

/** The people whose records a list shows. */
export const peopleInScope = (
  { db, user, member, may }: Call,
  right: 'customer_data' | 'contract_data',
  data_type = 0,
): Set<number> => (data_type === 1 ? new Set([user.id]) : teamOf(db, member, may(right)))

export const isContractOf = (contract: Contract, customer: Customer, people: ReadonlySet<number>): boolean =>
  people.has(contract.sign_id) || people.has(contract.creator_id) || isServedBy(customer, people)

export function permittedCustomer(call: Call, id: number): Customer {
  const { db, company } = call
  checkRight(call, 'customer_use')
  const customer = own(customers(db), id, company, '客户不存在或已删除')
  if (!isServedBy(customer, peopleInScope(call, 'customer_data')))
    throw refuse('您不是该客户的跟进人或协作人')
  return customer
}

const reachesContract = ({ db }: Call, contract: Contract, people: ReadonlySet<number>) =>
  isContractOf(contract, customers(db).get(contract.customer_id)!, people)

export function permittedContract(call: Call, id: number): Contract {
  const contract = own(contracts(call.db), id, call.company, '合同不存在或已删除')
  if (!reachesContract(call, contract, peopleInScope(call, 'contract_data')))
    throw refuse('您没有该合同的权限')
  return contract
}

/** Those of a customer's contracts that the user may see; without a right to contracts he learns their totals only. */
export function shownContracts(call: Call, some: readonly Contract[]): Contract[] {
  if (!call.may('contract_use') && !call.may('money_back_use')) return []
  const people = peopleInScope(call, 'contract_data')
  return some.filter(contract => reachesContract(call, contract, people))
}

const reachesCollection = (call: Call, payment: Payment, people: ReadonlySet<number>) =>
  people.has(payment.creator_id) ||
  reachesContract(call, contracts(call.db).get(payment.contract_id)!, people)

export function permittedCollection(call: Call, id: number): Payment {
  const payment = own(collections(call.db), id, call.company, '回款不存在或已删除')
  if (!reachesCollection(call, payment, peopleInScope(call, 'contract_data')))
    throw refuse('您没有该回款的权限')
  return payment
}

const managedPeople = ({ db, member }: Call) => teamOf(db, member, false)

export const mayChangeCustomer = (call: Call, customer: Customer): boolean =>
  isServedBy(customer, managedPeople(call))

export function changeableCustomer(call: Call, id: number): Customer {
  const customer = permittedCustomer(call, id)
  if (!mayChangeCustomer(call, customer)) throw refuse('只有跟进人、协作人及其上级可以修改该客户')
  return customer
}

export function changeableContract(call: Call, id: number): Contract {
  const contract = permittedContract(call, id)
  if (!reachesContract(call, contract, managedPeople(call))) throw refuse('只有经办人及其上级可以操作该合同')
  return contract
}

export function changeableCollection(call: Call, id: number): Payment {
  const payment = permittedCollection(call, id)
  if (!reachesCollection(call, payment, managedPeople(call))) throw refuse('只有经办人及其上级可以操作该回款')
  return payment
}

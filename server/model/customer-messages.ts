/*
 * Sends staff messages about customers, contracts and collections. Each exported teller gathers
 * the people concerned and words the message, then hands both to `tell`, which alone decides who
 * gets it. The tellers may therefore pass lists with duplicates, the acting user or people who
 * lack the right.
 */
import type { Right } from '../../src/store/records/rights'
import type { Acting } from './acting'
import { inYuan } from './amounts'
import type { Payment } from './collections'
import type { Contract } from './contracts'
import { customers, type Customer } from './customers'
import { companyLink, MessageType, notify, type Message } from './messages'
import { mayUse, memberOf, personName } from './organisation'

/**
 * Contracts fit this type as well as customers, so both page builders share it.
 */
type CompanyRow = Pick<Customer, 'id' | 'company_id'>

export const customerPage = ({ id, company_id }: CompanyRow): string =>
  `/sub-packages/client/pages/client/client-detail?id=${id}&${companyLink(company_id)}`

export const contractPage = ({ id, company_id }: CompanyRow): string =>
  `/sub-packages/contract/pages/contract/contract-detail?id=${id}&${companyLink(company_id)}`

/**
 * The receiver is left out because `tell` fills him in for each message.
 */
type News = Pick<Message, 'company_id' | 'type' | 'title' | 'content' | 'page'>

/** Nobody is told what he did himself, nor of a record that his rights keep from him. */
function tell({ db, now, user }: Acting, user_ids: number[], right: Right, news: News): void {
  // The set keeps one who fills several roles from hearing twice: signer 5, follower 5 and helper
  // 7 make two messages, not three.
  for (const user_id of new Set(user_ids)) {
    // Membership is looked up in the record's company; an id without a member there is passed
    // over.
    const member = memberOf(db, news.company_id, user_id)
    if (user_id !== user.id && member?.status === 1 && mayUse(db, member, right))
      notify(db, now, { ...news, user_id })
  }
}

/**
 * Every id given is greeted as a new helper, without a look at who helped before, so callers
 * should pass only those just added.
 */
export function tellCollaborators(acting: Acting, customer: Customer, user_ids: number[]): void {
  const { company_id, name } = customer
  tell(acting, user_ids, 'customer_use', {
    company_id,
    type: MessageType.customer,
    title: '您成为客户的协作人',
    content: `${personName(acting.db, company_id, acting.user.id)}邀请您协作跟进客户“${name}”。`,
    page: customerPage(customer),
  })
}

const peopleServing = ({ follow_id, cooperation_user_ids }: Customer) => [follow_id, ...cooperation_user_ids]

/** Tells the signer and those who serve the customer; `knowing` is who hears of it in another way. */
export function tellOfContract(acting: Acting, contract: Contract, state: string, knowing?: number): void {
  const customer = customers(acting.db).get(contract.customer_id)!
  // On entry into force the creator is passed as `knowing` and left out even if he is also the
  // signer. A change of stage passes nobody, so the filter then keeps everyone.
  const concerned = [contract.sign_id, ...peopleServing(customer)].filter(id => id !== knowing)
  tell(acting, concerned, 'contract_use', {
    company_id: contract.company_id,
    type: MessageType.contract,
    title: `合同${state}`,
    content: `客户“${customer.name}”的合同“${contract.title || contract.number}”${state}。`,
    page: contractPage(contract),
  })
}

/** Who recorded it has booked it himself, or hears of it from its approval. */
export function tellOfCollection(acting: Acting, payment: Payment): void {
  const customer = customers(acting.db).get(payment.customer_id)!
  // `tell` drops only the acting user, who may be another: a first payment is recorded under the
  // contract's creator, whoever puts the contract in force.
  const concerned = peopleServing(customer).filter(id => id !== payment.creator_id)
  // This asks for another right than contract news does, so a helper with `contract_use` alone
  // hears of the contract but not of its payments.
  tell(acting, concerned, 'money_back_use', {
    company_id: payment.company_id,
    type: MessageType.collection,
    title: '回款已确认',
    content: `收到客户“${customer.name}”的回款 ${inYuan(payment.money)}。`,
    page: `/sub-packages/collection/pages/collection/collection-detail?id=${payment.id}`,
  })
}

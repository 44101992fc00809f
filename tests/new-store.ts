import type { Named } from '../src/store/records/common'
import { call, signedIn } from './app'

/** Gives the company of this founder a customer, and answers with the customer's name. */
export async function addFirstCustomer(url: string, founder: string): Promise<string> {
  const { token } = await signedIn(url, founder)
  const [source] = await call<Named[]>(url, '/manage/clue/systemTag/getList?type=1', token)
  const customer = { name: '第一位客户', mobile: '13700009020', type: 1, source_type_id: source!.id }
  await call(url, '/manage/customer/mall/addOrUpdate', token, customer)
  return customer.name
}

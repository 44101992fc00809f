/*
 * Signs the founder in, reads the type 1 system tags with that token and saves a customer under
 * the first tag's id, so that list must not be empty.
 */
import type { Named } from '../src/store/records/common'
import { call, signedIn } from './app'

/** Gives the company of this founder a customer, through the server. */
export async function addFirstCustomer(
  url: string,
  founder: string,
): Promise<{ name: string; mobile: string }> {
  const { token } = await signedIn(url, founder)
  const [source] = await call<Named[]>(url, '/manage/clue/systemTag/getList?type=1', token)
  const customer = { name: '第一位客户', mobile: '13700009020', type: 1, source_type_id: source!.id }
  await call(url, '/manage/customer/mall/addOrUpdate', token, customer)
  return customer
}

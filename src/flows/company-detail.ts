import { commit, dispatch, signedIn, state } from '@/store'
import type { CompanyRecord } from '@/store/records/account'
import { retryWhenFree } from '@/utils/retry-when-free'
import { ownData } from './own-data'

const savedCompany = ownData<CompanyRecord>('companyDetail')

const isOwnCompany = ({ id }: Partial<CompanyRecord>) => Number(id) === Number(signedIn.value.user.company_id)

/** Puts the record of the user's company into the store, and keeps it for a start on another page than the workbench. */
export function keepCompanyDetail(company: CompanyRecord): void {
  commit('setCompanyDetail', company)
  savedCompany.write(company)
}

/**
 * Sees to it that the store holds the record of the user's company: as it was kept, else from the server. Answers
 * false when the server doesn't give it; a lost network makes it fail.
 */
export async function loadCompanyDetail(): Promise<boolean> {
  if (isOwnCompany(state.login.companyDetail)) return true
  const company = savedCompany.read() ?? (await retryWhenFree(() => dispatch('getComoanyDetail')))?.data
  if (!company || !isOwnCompany(company)) return false
  keepCompanyDetail(company)
  return true
}

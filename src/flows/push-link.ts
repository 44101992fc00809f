import { checkCompanyDiff } from '@/utils/company'
import { useQuery } from './query'

let switching: Promise<unknown> | undefined

/** The switch of the company that is under way, if any. Loads wait for it, or they would carry the former token. */
export const companySwitch = () => switching

/**
 * For a page that a push message opens, with `from` 1 and the `company_id` of its record: signs the user in to that
 * company. Answers false when that failed and he is still in another one.
 */
export async function enterLinkedCompany(): Promise<boolean> {
  const { from, company_id } = useQuery({ from: 0, company_id: '' })
  if (from !== 1) return true
  // The user has been told of a failure.
  const entering = checkCompanyDiff({ company_id }).then(Boolean, () => false)
  switching = entering
  const isThere = await entering
  if (switching === entering) switching = undefined
  return isThere
}

import { usePage } from '@/platform/pages'
import type { Page } from '@/platform/pages/page'
import { checkCompanyDiff } from '@/utils/company'
import { failureOf } from './ask'
import { useQuery } from './query'

type Failure = 'failed' | 'refused'
type Entering = Promise<Failure | undefined>

let switching: Entering | undefined
/** How the pages that a message has opened get into their company. `entering` is missing after a failure. */
const ways = new WeakMap<Page, { entering?: Entering; enter(): Entering }>()

/**
 * The switch of the company that a load of this page waits for, if any, or it would carry the former token. It answers
 * with a failure when the page belongs to a company in which the user isn't: he would see the records of another one.
 */
export const companySwitch = (page?: Page): Entering | undefined =>
  (page && ways.get(page)?.enter()) ?? switching?.then(() => undefined)

/** Whether the page's company could not be entered. Its next load tries it again. */
export function isShutOut(page?: Page): boolean {
  const way = page && ways.get(page)
  return !!way && !way.entering
}

async function switchTo(company_id: string): Entering {
  try {
    return (await checkCompanyDiff({ company_id })) ? undefined : 'refused'
  } catch (error) {
    return failureOf(error)
  }
}

/**
 * For a page that a push message opens, with `from` 1 and the `company_id` of its record: signs the user in to that
 * company. Answers false when that failed and he is still in another one; the page's next load tries it again.
 */
export async function enterLinkedCompany(): Promise<boolean> {
  const page = usePage()
  const { from, company_id } = useQuery({ from: 0, company_id: '' })
  if (from !== 1 || !page) return true
  const way = {
    entering: undefined as Entering | undefined,
    enter: () =>
      (way.entering ??= switching =
        switchTo(company_id).then(failure => {
          if (switching === way.entering) switching = undefined
          if (failure) way.entering = undefined
          return failure
        })),
  }
  ways.set(page, way)
  return !(await way.enter())
}

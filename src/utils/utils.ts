import { getCurrentPages, navigateBack, pageScrollTo } from '@/platform/pages'
import { navigate } from './navigation'

export { checkCompanyDiff } from './company'
export { formatDate, intervalTime } from './dates'
export { diffChars } from './diff'
export { filterMoney, isDot } from './money'
export { distance, pointInsideCircle } from './places'
export { privilegeMenu, todoAuth } from './rights'
export { getParamsStr, maxTextOverflow } from './text'
export { debounce, debounceFun, throttle } from './timing'

/** The records without those whose id came before. */
export function filterArrObj<T extends { id: unknown }>(records: readonly T[]): T[] {
  const known = new Set<unknown>()
  return records.filter(({ id }) => !known.has(id) && known.add(id))
}

/** Scrolls the page that the user sees. */
export function scrollTop(position = 0): void {
  void pageScrollTo(position, 10)
}

/** What parts of the app that don't know each other tell one another. */
const globalData = new Map<string, unknown>([['audioPlaying', false]])
export const setGlobalData = (key: string, value: unknown): void => void globalData.set(key, value)
export const getGlobalData = (key: string): unknown => globalData.get(key)

/** Goes back to an open page, or opens it in place of the present one. */
export function jumpPage(path: string): void {
  const pages = getCurrentPages().map(({ route }) => `/${route}`)
  if (pages.at(-1) === path) return
  const place = pages.indexOf(path)
  if (place >= 0) navigateBack(pages.length - place - 1)
  else navigate({ url: path }, 'redirect')
}

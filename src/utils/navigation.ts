import { showToast } from '@/platform/feedback'
import {
  navigateBack as goBack,
  openPage,
  queryText,
  reLaunch,
  redirectTo,
  switchTab,
  withQuery,
  type Opening,
  type QueryValue,
} from '@/platform/pages'
import { shellPages } from '@/platform/pages/shell'
import { lookForUpdate } from '@/platform/update'
import { readAhead } from './read-ahead'

export type NavigateMode = 'redirect' | 'reLaunch' | 'switchTab'
export interface NavigateOptions {
  url: string
  /** Reaches the opened page as its query, as text, whatever characters it holds. */
  data?: Record<string, QueryValue>
}

const WAIT = 200
const ways = { redirect: redirectTo, reLaunch, switchTab }

let opening: ReturnType<typeof setTimeout> | undefined
let goingBack: ReturnType<typeof setTimeout> | undefined

/** What closes the present page must not close another one, when the user has left it during the wait. */
function closeLater(close: () => void) {
  const closing = shellPages.stack.at(-1)
  return setTimeout(() => shellPages.stack.at(-1) === closing && close(), WAIT)
}

/** Opens a page 200 ms after the last call, so that of several quick taps only the last one counts. */
export function navigate({ url, data }: NavigateOptions, mode?: NavigateMode): void {
  const address = withQuery(url, data ? queryText(data) : '')
  void readAhead(address)
  clearTimeout(opening)
  const open = async () => explain(await (mode ? ways[mode] : openPage)(address))
  opening = mode === 'redirect' ? closeLater(open) : setTimeout(open, WAIT)
}

/** The page that `navigate` is about to open stays closed. */
export const cancelOpening = (): void => clearTimeout(opening)

/** Tells the user why a page didn't open. */
export function explain(outcome: Opening): void {
  if (outcome === 'unknown') showToast('该功能暂未开放')
  if (outcome !== 'unreachable') return
  showToast('页面打开失败，请检查网络后重试')
  void lookForUpdate(true)
}

export function navigateBack({ delta = 1 }: { delta?: number } = {}): void {
  clearTimeout(goingBack)
  goingBack = closeLater(() => goBack(delta))
}

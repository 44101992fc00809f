import { nextTick } from 'vue'
import type { Page } from './page'
import { shellPages } from './shell'

export {
  closeOnBack,
  countPopups,
  onBackPress,
  onEnter,
  onHide,
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onShow,
  onUnload,
  useIsOnTop,
  usePage,
} from './page'
export { parseAddress, queryText, withQuery, type Query, type QueryValue } from './address'
export {
  getCurrentPages,
  isKnownPage,
  navigateBack,
  openPage,
  prepareLinks,
  preparePage,
  reLaunch,
  redirectTo,
  renewPagesBelow,
  restart,
  startPages,
  switchTab,
  type Opening,
  type PageModule,
} from './shell'

/** Puts the refresh indicator of a page away, by default of the one the user sees. */
export function stopPullDownRefresh(page: Page | undefined = shellPages.stack.at(-1)): void {
  if (page) page.refreshing.value = false
}

/** Whether the page under the present one has yet to begin anew after a reload. */
export function isPageBelowAsleep(): boolean {
  const below = shellPages.stack.at(-2)
  return !!below && !below.component.value
}

/** Scrolls the page that the user sees. */
export async function pageScrollTo(top: number, duration = 0): Promise<void> {
  await nextTick()
  shellPages.stack.at(-1)?.scroller?.scrollTo({ top, behavior: duration ? 'smooth' : 'auto' })
}

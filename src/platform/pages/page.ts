import {
  effectScope,
  inject,
  onBeforeMount,
  onScopeDispose,
  onUnmounted,
  watch,
  type InjectionKey,
  type ShallowRef,
} from 'vue'
import type { Query } from './address'
import { watchCloseRequest } from './close-request'

/** What a page can be told while it lives. */
interface PageEvents {
  show: (isFromBackground?: boolean) => void
  ready: () => void
  hide: () => void
  unload: () => void
  pullDownRefresh: () => void
  reachBottom: () => void
  scroll: (top: number) => void
  /** Answers true when the page has used the press itself, for example to close a popup. */
  backPress: () => boolean | void
  /** Each popup answers whether it is open. */
  popupCount: () => boolean
}

type Listeners = { [E in keyof PageEvents]: Set<PageEvents[E]> }

/** A page as the things inside it see it. */
export interface Page {
  readonly id: number
  readonly path: string
  readonly query: Query
  readonly canPullDown: boolean
  readonly listeners: Listeners
  /** Set by the page frame: the element that scrolls. */
  scroller?: HTMLElement
  /** Whether the page lies on top, so that the user sees it. */
  readonly onTop: ShallowRef<boolean>
  /** Whether the refresh indicator is out. */
  readonly refreshing: ShallowRef<boolean>
}

export const pageKey: InjectionKey<Page> = Symbol('page')

export function newListeners(): Listeners {
  return {
    show: new Set(),
    ready: new Set(),
    hide: new Set(),
    unload: new Set(),
    pullDownRefresh: new Set(),
    reachBottom: new Set(),
    scroll: new Set(),
    backPress: new Set(),
    popupCount: new Set(),
  }
}

/** Tells a page something; a handler that fails doesn't keep the others from hearing it. */
export function tell(
  page: Page,
  event: Exclude<keyof PageEvents, 'scroll' | 'backPress' | 'popupCount'>,
  isFromBackground?: true,
): void {
  for (const listener of [...page.listeners[event]]) {
    try {
      listener(isFromBackground)
    } catch (error) {
      reportError(error)
    }
  }
}

let comingPage: Page | undefined

/** Runs composables for a page that isn't open yet: they find its query, and their life cycle never begins. */
export function inComingPage(page: Page, run: () => void): void {
  const scope = effectScope(true)
  comingPage = page
  try {
    scope.run(run)
  } finally {
    comingPage = undefined
    scope.stop()
  }
}

/** The page that the calling component stands in; nothing for a component that is shown by itself. */
export function usePage(): Page | undefined {
  return comingPage ?? inject(pageKey, undefined)
}

/** For what comes late: answers whether the calling component is still there, on the page that the user sees. */
export function useIsOnTop(): () => boolean {
  const page = usePage()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return () => !isGone && (page?.onTop.value ?? true)
}

function listen<E extends keyof PageEvents>(event: E, listener: PageEvents[E]): void {
  const listeners = usePage()?.listeners[event]
  if (!listeners || comingPage) return
  listeners.add(listener)
  onUnmounted(() => listeners.delete(listener))
}

/** Runs once, before the page is drawn. */
export function onLoad(listener: () => void): void {
  if (!comingPage) onBeforeMount(() => listener())
}
/**
 * Runs whenever the page comes into sight: it is opened, the user goes back to it, or the app returns from the
 * background (not from the camera, the file chooser or the dialler that the app has opened).
 */
export const onShow = (listener: () => void) => listen('show', () => listener())
/** Like `onShow`, but not when the app returns from the background: for what would undo the user's input. */
export const onEnter = (listener: () => void) =>
  listen('show', isFromBackground => isFromBackground || listener())
export const onReady = (listener: PageEvents['ready']) => listen('ready', listener)
/** Runs when another page opens over this one, or the app goes to the background. */
export const onHide = (listener: PageEvents['hide']) => listen('hide', listener)
export const onUnload = (listener: PageEvents['unload']) => listen('unload', listener)
export const onPullDownRefresh = (listener: PageEvents['pullDownRefresh']) =>
  listen('pullDownRefresh', listener)
export const onReachBottom = (listener: PageEvents['reachBottom']) => listen('reachBottom', listener)
export const onPageScroll = (listener: PageEvents['scroll']) => listen('scroll', listener)
export const onBackPress = (listener: PageEvents['backPress']) => listen('backPress', listener)

/** Lets the phone's back button close what is open over the page before it leaves the page. */
export function closeOnBack(isOpen: () => boolean, close: () => void): void {
  listen('popupCount', isOpen)
  onBackPress(() => {
    if (!isOpen()) return false
    close()
    return true
  })
  const page = usePage()
  // While another page covers this one, what is open here waits for the user's return.
  const canBeClosed = () => isOpen() && !!page?.onTop.value
  watch(canBeClosed, (can, _, onCleanup) => can && onCleanup(watchCloseRequest(close)), { immediate: true })
}

/** How many sheets, dialogs and panels are open over a page. */
export const countPopups = (page: Page | undefined): number =>
  [...(page?.listeners.popupCount ?? [])].filter(isOpen => isOpen()).length

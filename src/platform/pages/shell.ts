import { shallowReactive, shallowRef, type Component, type ShallowRef } from 'vue'
import { watchBackground } from '../background'
import { whenIdle } from '../system'
import { addressText, parseAddress, type PageAddress, type Query } from './address'
import { setFirstListener, watchCloseRequest } from './close-request'
import { newListeners, tell, type Page } from './page'

interface PageRoute {
  path: string
  meta: { isTabBar?: true }
  window: { navigationBarTitleText: string; enablePullDownRefresh: boolean }
}

/** What the code of a page exports: the page, and the pages it leads to. */
export interface PageModule {
  default: Component
  links?: string[]
}

interface ShellConfig {
  routes: ReadonlyMap<string, PageRoute>
  /** Gives the code of the pages, by path. */
  loaders: ReadonlyMap<string, () => Promise<PageModule>>
  entry: string
}

/** A page of the stack. It sleeps (has no component) from a reload until the user goes back to it. */
export interface LivePage extends Page {
  component: ShallowRef<Component | undefined>
}

/** One entry of the browser's history: the whole stack as it was then. */
interface HistoryState {
  /** Counts the times the stack was laid anew; entries of earlier times are dead. */
  era: number
  stack: { id: number; path: string; query: Query }[]
}

/**
 * What became of a wish to open a page: "unknown" has no such page, "unreachable" could not fetch its code,
 * "replaced" gave way to a later wish. In all three the present page stays.
 */
export type Opening = 'opened' | 'unknown' | 'unreachable' | 'replaced'

let config: ShellConfig = { routes: new Map(), loaders: new Map(), entry: '' }
let era = 0
let lastId = 0
let wishes = 0

/** The live pages, bottom first; the last one is what the user sees. */
const stack = shallowReactive<LivePage[]>([])
/** Tab pages that were left for another tab: they keep their state. */
const restingTabs = shallowReactive<LivePage[]>([])

/** How the next change of pages looks: opened and closed pages slide, all else just changes. */
const movement = shallowRef<'page-slide' | 'page-change'>('page-change')

/** Whether the user waits for the code of a page that he has wished for. */
const awaited = shallowRef(false)

export const shellPages = { stack, restingTabs, movement, awaited }

const top = (): LivePage | undefined => stack[stack.length - 1]

/** The open pages, bottom first; a route is the path without its leading "/". */
export function getCurrentPages(): { id: number; route: string; query: Query }[] {
  return stack.map(({ id, path, query }) => ({ id, route: path.slice(1), query }))
}

export function isKnownPage(path: string): boolean {
  return config.routes.has(path)
}

function newPage(address: PageAddress, component?: Component, id = ++lastId): LivePage {
  const route = config.routes.get(address.path)
  return {
    id,
    path: address.path,
    query: address.query,
    canPullDown: route?.window.enablePullDownRefresh ?? false,
    listeners: newListeners(),
    onTop: shallowRef(false),
    refreshing: shallowRef(false),
    component: shallowRef(component),
  }
}

const isTab = (path: string) => config.routes.get(path)?.meta.isTabBar === true

// ---------------------------------------------------------------------------------------------- page code

const fetched = new Map<string, Promise<PageModule>>()

function fetchPage(path: string): Promise<PageModule> | undefined {
  const loader = config.routes.has(path) ? config.loaders.get(path) : undefined
  if (!loader) return undefined
  let code = fetched.get(path)
  if (!code) {
    code = loader()
    fetched.set(path, code)
    // A failed fetch is tried again by the next wish.
    code.catch(() => fetched.delete(path))
  }
  return code
}

/** Fetches the code of a page that the user is about to open; answers with the page, which stands in no stack. */
export async function preparePage(url: string): Promise<LivePage | undefined> {
  const address = parseAddress(url)
  const module = await fetchPage(address.path)?.catch(() => undefined)
  return module && newPage(address, module.default)
}

/** Once the screen has been quiet for a moment, fetches the code of the pages that it leads to. */
export function prepareLinks(links: string[] = []): void {
  const next = [...links]
  const step = () => {
    const path = next.shift()
    if (!path) return
    const code = fetchPage(path)
    if (code) void code.catch(() => {}).then(() => whenIdle(step))
    else step()
  }
  setTimeout(() => whenIdle(step), 600)
}

// ------------------------------------------------------------------------------------------- the movements

/** The user wants to be somewhere else: whatever was to open until now doesn't any more. */
function newWish(): number {
  awaited.value = false
  return ++wishes
}

const PATIENCE = 300

/** Fetches the page's code and, unless the user has wished for something else meanwhile, places the page. */
async function enter(url: string, place: (page: LivePage) => void): Promise<Opening> {
  const address = parseAddress(url)
  const code = fetchPage(address.path)
  if (!code) return 'unknown'
  const wish = newWish()
  const late = setTimeout(() => (awaited.value ||= wish === wishes), PATIENCE)
  const module = await code.catch(() => undefined)
  clearTimeout(late)
  if (wish !== wishes) return 'replaced'
  awaited.value = false
  if (!module) return 'unreachable'
  place(newPage(address, module.default))
  prepareLinks(module.links)
  return 'opened'
}

function hideTop(): void {
  const page = top()
  if (!page) return
  page.onTop.value = false
  tell(page, 'hide')
}

/** Shows the top page: at once when it is there, after its first drawing when it is new. */
function showTop(): void {
  const page = top()
  if (!page) return
  page.onTop.value = true
  closeOverlaysOfOthers(page)
  document.title = config.routes.get(page.path)?.window.navigationBarTitleText ?? ''
  if (drawn.has(page.id)) tell(page, 'show')
  else if (!page.component.value) void wake(page)
}

const drawn = new Set<number>()

/** The app goes to the background: the top page is hidden, and shown on return unless it was left meanwhile. */
function hideWithApp(): (() => void) | undefined {
  const page = top()
  if (!page || !drawn.has(page.id)) return undefined
  tell(page, 'hide')
  return () => page === top() && tell(page, 'show', true)
}

/** Called by the page host when a page has been drawn for the first time. */
export function pageDrawn(page: LivePage): void {
  drawn.add(page.id)
  if (page === top()) tell(page, 'show')
  tell(page, 'ready')
}

async function wake(page: LivePage): Promise<void> {
  const code = fetchPage(page.path)
  if (!code) return void reLaunch(config.entry)
  const module = await code.catch(() => undefined)
  if (!module) return void unreachable.add(page.id)
  page.component.value = module.default
  prepareLinks(module.links)
}

/** Sleeping pages whose code could not be fetched: the page host offers to try again. */
export const unreachable = shallowReactive(new Set<number>())

export function wakeAgain(page: LivePage): void {
  unreachable.delete(page.id)
  void wake(page)
}

/** Takes pages out of the stack, top first. */
function unload(pages: LivePage[]): void {
  for (const page of [...pages].reverse()) {
    page.onTop.value = false
    if (drawn.delete(page.id)) tell(page, 'unload')
    unreachable.delete(page.id)
  }
}

/** Runs once the present page has closed, and the one below too, to which it may have handed what it made. */
export function afterPageAndOpener(run: () => void): void {
  const opener = stack.at(-2)
  const last = opener && drawn.has(opener.id) && !isTab(opener.path) ? opener : top()
  last?.listeners.unload.add(run)
}

function closeAbove(count: number): void {
  unload(stack.slice(count))
  stack.splice(count)
}

/** Opens a page on top of the present one; a tab page is shown as the tab that it is. */
export const openPage = (url: string): Promise<Opening> =>
  isTab(parseAddress(url).path) ? switchTab(url) : openOver(url)

function openOver(url: string): Promise<Opening> {
  return enter(url, page => {
    movement.value = 'page-slide'
    hideTop()
    stack.push(page)
    showTop()
    remember('push')
  })
}

/** Opens a page in place of the present one. */
export function redirectTo(url: string): Promise<Opening> {
  return enter(url, page => {
    movement.value = 'page-change'
    closeAbove(Math.max(stack.length - 1, 0))
    stack.push(page)
    showTop()
    remember('replace')
  })
}

/** Closes every page and opens this one alone. */
export async function reLaunch(url: string): Promise<Opening> {
  const place = (page: LivePage) => {
    const depth = stack.length
    movement.value = 'page-change'
    closeAbove(0)
    unload(restingTabs.splice(0))
    stack.push(page)
    showTop()
    rememberAnew(depth)
  }
  const opening = await enter(url, place)
  if (opening !== 'unreachable') return opening
  // The open pages have served their turn, as the sign-in page has: the new one itself offers to try again.
  place(newPage(parseAddress(url)))
  return 'opened'
}

/** Shows a tab page, as it was left when it has been open before, and closes all that isn't a tab page. */
export async function switchTab(url: string): Promise<Opening> {
  const { path } = parseAddress(url)
  if (!isTab(path)) return 'unknown'
  if (top()?.path === path) return 'opened'
  const place = (page: LivePage) => {
    const depth = stack.length
    movement.value = 'page-change'
    hideTop()
    const left = stack[0]
    closeAbove(left && isTab(left.path) ? 1 : 0)
    if (left && left !== page && isTab(left.path)) restingTabs.push(left)
    stack.splice(0, stack.length, page)
    showTop()
    rememberAnew(depth)
  }
  const known = [...restingTabs, ...stack.slice(0, 1)].find(page => page.path === path)
  if (!known) return enter(url, place)
  newWish()
  const resting = restingTabs.indexOf(known)
  if (resting >= 0) restingTabs.splice(resting, 1)
  place(known)
  return 'opened'
}

/** Goes back by some pages; from a page that was opened alone, to the entry page. */
export function navigateBack(delta = 1): void {
  newWish()
  const depth = stack.length
  if (depth <= 1) {
    const page = top()
    if (page && !isTab(page.path)) void reLaunch(config.entry)
    return
  }
  const steps = Math.min(Math.max(delta, 1), depth - 1)
  movement.value = 'page-slide'
  closeAbove(depth - steps)
  showTop()
  remember(-steps)
}

/** Forgets the pages under the present one: going back from it leads to a fresh entry page. */
export function renewPagesBelow(): void {
  const page = top()
  if (!page || page.path === config.entry) return
  const depth = stack.length
  unload(stack.slice(0, -1))
  unload(restingTabs.splice(0))
  stack.splice(0, depth - 1, newPage(parseAddress(config.entry)))
  rememberAnew(depth)
}

// -------------------------------------------------------------------------------------- browser's history

// Every entry of the browser's history holds the whole stack, so the browser's back, forward and reload need
// nothing of their own: the pages are compared with the entry by their ids. The history moves on its own
// time, so what is told to it waits in line.

const jobs: (() => void | Promise<void>)[] = []
let working = false
let ownMove: (() => void) | undefined

function snapshot(count = stack.length): [HistoryState, string, string] {
  const pages = stack.slice(0, count)
  const state = { era, stack: pages.map(({ id, path, query }) => ({ id, path, query })) }
  const last = pages[pages.length - 1]
  return [state, '', last ? `#${addressText(last)}` : '#']
}

async function work(): Promise<void> {
  if (working) return
  working = true
  for (let job = jobs.shift(); job; job = jobs.shift()) await job()
  working = false
}

function move(steps: number): Promise<void> {
  if (!steps) return Promise.resolve()
  return new Promise(resolve => {
    const done = () => {
      clearTimeout(overdue)
      ownMove = undefined
      resolve()
    }
    // At the end of the history nothing moves and nothing is told.
    const overdue = setTimeout(done, 400)
    ownMove = done
    history.go(steps)
  })
}

function remember(change: 'push' | 'replace' | number): void {
  const entry = snapshot()
  if (change === 'push') jobs.push(() => history.pushState(...entry))
  else if (change === 'replace') jobs.push(() => history.replaceState(...entry))
  else jobs.push(() => move(change))
  void work()
}

/** Writes the whole stack anew into the history, in which it had this many entries. */
function rememberAnew(depth: number): void {
  era++
  const entries = stack.map((_, index) => snapshot(index + 1))
  jobs.push(async () => {
    await move(1 - Math.max(depth, 1))
    entries.forEach((entry, index) => (index ? history.pushState(...entry) : history.replaceState(...entry)))
  })
  void work()
}

/** Starts the app as if it had just been opened: on its entry page, without anything that was there before. */
export function restart(): void {
  const depth = Math.max(stack.length, 1)
  jobs.push(async () => {
    await move(1 - depth)
    history.replaceState({ era, stack: [] } satisfies HistoryState, '', '#')
    location.reload()
  })
  void work()
}

function onPopState(event: PopStateEvent): void {
  if (ownMove) return ownMove()
  const state = event.state as HistoryState | null
  if (!state) {
    // An address that was typed by hand opens like any other; the entry that the browser made for it goes.
    const typed = location.hash.slice(1)
    jobs.push(() => move(-1))
    void work()
    void openOver(typed)
    return
  }
  if (state.era !== era) {
    // A dead entry lies only ahead: go back to where the user was.
    jobs.push(() => move(-1))
    void work()
    return
  }
  newWish()
  const page = top()
  const same = state.stack.findIndex((entry, index) => entry.id !== stack[index]?.id)
  const kept = same < 0 ? state.stack.length : same
  const goesBack = kept === state.stack.length && kept < stack.length
  if (goesBack && page && (closeOverlay() || usesBackPress(page))) {
    const steps = stack.length - kept
    jobs.push(() => move(steps))
    void work()
    return
  }
  movement.value = 'page-slide'
  if (kept < stack.length) closeAbove(kept)
  else hideTop()
  stack.push(...state.stack.slice(kept).map(entry => newPage(entry, undefined, entry.id)))
  showTop()
}

const usesBackPress = (page: LivePage) =>
  [...page.listeners.backPress].reverse().some(listener => listener() === true)

// Dialogs that lie over all pages: the back button closes the last one and leaves the page alone.
const overlays = new Map<() => void, LivePage | undefined>()

function closeOverlay(close = [...overlays.keys()].at(-1)): boolean {
  if (!close) return false
  overlays.delete(close)
  close()
  return true
}

function closeOverlaysOfOthers(page: LivePage): void {
  for (const [close, asker] of overlays) if (asker && asker !== page) closeOverlay(close)
}

/** Tells the shell that a dialog is open and how to close it; the answer is to be called when it has gone. */
export type OverlayOpened = (close: () => void) => () => void

/**
 * Fetches a dialog and opens it for the present page. When another page comes on top it is closed, as by the back
 * button. A page that has itself been closed gets no answer at all, so that nothing is done in its name.
 */
export async function askOverPage<View, Answer>(
  fetchView: () => Promise<View>,
  open: (view: View, overlayOpened: OverlayOpened) => Promise<Answer> | undefined,
  isAppWide = false,
): Promise<Answer | undefined> {
  const asker = isAppWide ? undefined : top()
  const view = await fetchView()
  const overlayOpened: OverlayOpened = close => {
    overlays.set(close, asker)
    const endWatch = watchCloseRequest(() => closeOverlay(close))
    return () => {
      endWatch()
      overlays.delete(close)
    }
  }
  const answer = !asker || asker === top() ? await open(view, overlayOpened) : undefined
  const isClosed = asker && !stack.includes(asker) && !restingTabs.includes(asker)
  return isClosed ? new Promise(() => {}) : answer
}

/**
 * Starts the shell, after a reload with the pages that were open, and ends when the first one can be drawn. `first`
 * decides which it is, given the one that the address asks for.
 */
export async function startPages(
  shell: ShellConfig,
  first: (asked: string) => string | Promise<string>,
): Promise<void> {
  config = shell
  addEventListener('popstate', onPopState)
  setFirstListener(() => {
    newWish()
    return closeOverlay()
  })
  watchBackground(hideWithApp)
  const state = history.state as HistoryState | null
  const asked = location.hash.slice(1)
  const wanted = isKnownPage(parseAddress(asked).path) ? asked : config.entry
  const start = await first(wanted)
  const open = state?.stack ?? []
  const isReload = start === wanted && open.length > 0 && addressText(open[open.length - 1]!) === asked
  era = (state?.era ?? 0) + (isReload ? 0 : 1)
  lastId = Math.max(0, ...open.map(({ id }) => id))
  if (isReload) stack.push(...open.map(entry => newPage(entry, undefined, entry.id)))
  else stack.push(newPage(parseAddress(start)))
  await wake(top()!)
  showTop()
  remember('replace')
}

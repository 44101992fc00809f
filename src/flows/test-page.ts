import { createApp, h, shallowRef, type App } from 'vue'
import type { Query } from '@/platform/pages'
import { newListeners, pageKey, tell } from '@/platform/pages/page'
import { shellPages, type LivePage } from '@/platform/pages/shell'

// Pages for the tests of flows: they stand in the shell's stack and hear what real ones hear.

const apps = new WeakMap<LivePage, App>()
let lastId = 0

export const settled = () => new Promise<void>(resolve => setTimeout(resolve))

function setOnTop(isOnTop: boolean): void {
  const page = shellPages.stack.at(-1)
  if (!page) return
  page.onTop.value = isOnTop
  tell(page, isOnTop ? 'show' : 'hide')
}

/** Opens a page over the present one; answers with what its setup made, and with the page. */
export function openTestPage<T>(setup: () => T, query: Query = {}): [T, LivePage] {
  const page: LivePage = {
    id: ++lastId,
    path: '/test',
    query,
    canPullDown: true,
    listeners: newListeners(),
    onTop: shallowRef(true),
    refreshing: shallowRef(false),
    component: shallowRef({}),
  }
  setOnTop(false)
  shellPages.stack.push(page)
  let made!: T
  const app = createApp({
    setup() {
      made = setup()
      return () => h('i')
    },
  })
  apps.set(page, app)
  app.provide(pageKey, page).mount(document.createElement('div'))
  setOnTop(true)
  return [made, page]
}

export function closeTestPage(): void {
  const page = shellPages.stack.pop()!
  page.onTop.value = false
  tell(page, 'unload')
  apps.get(page)?.unmount()
  setOnTop(true)
}

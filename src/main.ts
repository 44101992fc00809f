import '@/platform/stand-ins'
import '@/theme/base'
import { createApp } from 'vue'
import { entryPagePath, routeTable, signInPagePath } from '@/page-config'
import { startPages, type PageModule } from '@/platform/pages'
import { getStorageSync } from '@/platform/storage'
import { loadCompanyDetail } from '@/flows/company-detail'
import { loadMenu } from '@/flows/menu'
import { followMessages, launch } from '@/utils/app'
import { registerGlobals } from '@/utils/globals'
import { mockInit } from '@/utils/mock'
import { NetworkFailure } from '@/utils/request'
import App from './App.vue'

const files = import.meta.glob<PageModule>([
  './pages/*/*.vue',
  './sub-packages/*/pages/**/*.vue',
  './sub-packages/*/page/**/*.vue',
  '!**/components/**',
])
const loaders = new Map(
  Object.entries(files).map(([file, load]) => [file.slice(1, -'.vue'.length), load] as const),
)

const app = createApp(App)
registerGlobals(app)

// The user has been told of a network failure; nothing is left to do with it.
app.config.errorHandler = error => {
  if (!(error instanceof NetworkFailure)) reportError(error)
}
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof NetworkFailure) event.preventDefault()
})

if (import.meta.env.DEV && import.meta.env.VITE_MOCK) mockInit()

launch()

const startsByItself = [entryPagePath, '/sub-packages/login/']
const started = startPages({ routes: routeTable, loaders, entry: entryPagePath }, async page => {
  if (!getStorageSync('token')) return page.startsWith('/sub-packages/login/') ? page : signInPagePath
  // Any other page relies on the user's rights and company, which the workbench fetches in ordinary life.
  if (!startsByItself.some(start => page.startsWith(start)))
    await Promise.allSettled([loadMenu(), loadCompanyDetail()])
  return page
})
void started.then(() => {
  // Takes the place of the launch screen.
  app.mount('#app')
  // The message that has started the app opens its page over the first one.
  followMessages()
})

if (!navigator.maxTouchPoints) void import('@/platform/mouse')

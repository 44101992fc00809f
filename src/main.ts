import '@/theme/base'
import { createApp } from 'vue'
import { entryPagePath, routeTable, signInPagePath } from '@/page-config'
import { startPages, type PageModule } from '@/platform/pages'
import { getStorageSync } from '@/platform/storage'
import { NetworkFailure } from '@/utils/request'
import App from './App.vue'

const files = import.meta.glob<PageModule>([
  './pages/*/*.vue',
  './sub-packages/*/pages/**/*.vue',
  './sub-packages/*/page/**/*.vue',
])
const loaders = new Map(
  Object.entries(files).map(([file, load]) => [file.slice(1, -'.vue'.length), load] as const),
)

const app = createApp(App)

// The user has been told of a network failure; nothing is left to do with it.
app.config.errorHandler = error => {
  if (!(error instanceof NetworkFailure)) reportError(error)
}
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof NetworkFailure) event.preventDefault()
})

void startPages({ routes: routeTable, loaders, entry: entryPagePath }, asked =>
  getStorageSync('token') || asked.startsWith('/sub-packages/login/') ? asked : signInPagePath,
)
app.mount('#app')

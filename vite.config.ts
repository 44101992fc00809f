import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { chunks } from './build/chunks.ts'
import { compressed } from './build/compressed.ts'
import { firstScreen } from './build/first-screen.ts'
import { kitControls } from './build/kit-controls.ts'
import { kitIcons } from './build/kit-icons.ts'
import { installable } from './build/manifest.ts'
import { oldestPhones } from './build/oldest-phones.ts'
import { pageLinks } from './build/page-links.ts'
import { stylesInScripts } from './build/styles-in-scripts.ts'

/** The local server beside the dev server; another port lets several of both run side by side. */
const apiPort = process.env.API_PORT ?? '8124'

/** The oldest phones that run the app. */
const target = ['chrome92', 'ios15.4']

export default defineConfig({
  cacheDir: `node_modules/.vite-${apiPort}`,
  plugins: [
    pageLinks(),
    kitIcons(),
    vue({ features: { optionsAPI: false } }),
    icons({ compiler: 'vue3', scale: 1 }),
    components({ resolvers: [kitControls], dirs: [], dts: false }),
    chunks.plugin,
    stylesInScripts(),
    oldestPhones(),
    firstScreen(target),
    installable(),
    compressed(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  // The kit's imports are added while a page is compiled; bundling them that late would reload the app each time.
  optimizeDeps: { exclude: ['vant'] },
  server: {
    proxy: {
      '^/(account|manage|framework|stored-files|tiles|local)/': `http://127.0.0.1:${apiPort}`,
    },
  },
  build: {
    target,
    modulePreload: false,
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      checks: { pluginTimings: false },
      output: {
        // The HTML names every piece, and its hashes are what compresses least.
        entryFileNames: 'assets/app-[hash:7].js',
        chunkFileNames: 'assets/[name]-[hash:7].js',
        postBanner: chunks.bannerOf,
        codeSplitting: {
          includeDependenciesRecursively: false,
          groups: [{ name: chunks.nameOf, debugName: 'chunks' }],
        },
      },
    },
  },
  test: {
    environment: 'happy-dom',
    // A process of its own for each file would take twice as long.
    pool: 'vmForks',
    include: ['src/**/*.test.ts', 'server/**/*.test.ts'],
    // Starting a seeded server takes a while beside the other checks.
    hookTimeout: 60_000,
    testTimeout: 30_000,
    // The kit's modules fetch their styles, which only the build tool can read.
    server: { deps: { inline: ['vant'] } },
  },
})

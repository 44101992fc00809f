import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { compressed, firstScreen } from './build/first-screen.ts'
import { kitIcons } from './build/kit-icons.ts'
import { installable } from './build/manifest.ts'
import { pageLinks } from './build/page-links.ts'

/** The local server beside the dev server; another port lets several of both run side by side. */
const apiPort = process.env.API_PORT ?? '8124'

export default defineConfig({
  cacheDir: `node_modules/.vite-${apiPort}`,
  plugins: [
    pageLinks(),
    kitIcons(),
    vue(),
    icons({ compiler: 'vue3', scale: 1 }),
    components({ resolvers: [VantResolver()], dirs: [], dts: false }),
    firstScreen(),
    installable(),
    compressed(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  server: {
    proxy: {
      '^/(account|manage|framework|stored-files|tiles|local)/': `http://127.0.0.1:${apiPort}`,
    },
  },
  build: {
    target: ['chrome108', 'safari16'],
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      output: {
        codeSplitting: {
          includeDependenciesRecursively: false,
          groups: [
            {
              // What a page asks of the phone now and then; the views it opens for that come on demand.
              name: 'phone',
              test: /\/src\/platform\/(canvas|coordinates|location|media|qr|scan|share|sheet)\./,
              priority: 50,
            },
            {
              name: 'app',
              test: /\/src\/(platform\/(?!map\/|sheets\/)|utils|store|flows|theme|settings|page-config)|vant\/es\/style\/base/,
              priority: 40,
            },
            { name: 'vue', test: /node_modules\/(@vue|vue)\/|plugin-vue:export-helper/, priority: 30 },
            { name: 'kit', test: /node_modules\/(vant|@vant)\//, priority: 20 },
            {
              // The pages of one area come together: the next page of an area then opens at once. Only the
              // sign-in page, on which most people see the app first, comes without its neighbours.
              name: id =>
                /\/src\/(?:sub-packages\/(?!login\/)([\w-]+)|(pages))\//.exec(id)?.slice(1).find(Boolean) ??
                null,
              priority: 10,
            },
          ],
        },
      },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.ts', 'server/**/*.test.ts'],
    // The kit's modules fetch their styles, which only the build tool can read.
    server: { deps: { inline: ['vant'] } },
  },
})

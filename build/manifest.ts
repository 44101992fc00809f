/*
 * Builds the web app manifest from the product title in the settings and serves it under one fixed
 * path. A build emits it as a file, while the development server answers requests for that path
 * directly.
 */
import type { Plugin } from 'vite'
import { settingsFor } from '../src/settings.ts'

const FILE = 'manifest.webmanifest'

/** What a phone has to know to install the app on its home screen, by the name of the build. */
function manifest(): string {
  const { productTitle } = settingsFor(process.env)
  const icon = (name: string, sizes: string, purpose = 'any') => ({
    src: `/icons/${name}`,
    sizes,
    type: name.endsWith('.svg') ? 'image/svg+xml' : 'image/png',
    purpose,
  })
  return JSON.stringify({
    name: productTitle,
    short_name: productTitle,
    lang: 'zh-CN',
    id: '/',
    start_url: '/',
    display: 'standalone',
    orientation: 'portrait',
    background_color: '#ffffff',
    theme_color: '#1890ff',
    icons: [
      icon('mark.svg', 'any'),
      icon('mark-192.png', '192x192'),
      icon('mark-512.png', '512x512'),
      icon('mark-maskable.png', '512x512', 'maskable'),
    ],
  })
}

export const installable = (): Plugin => ({
  name: 'installable',
  generateBundle() {
    // `fileName`, unlike `name`, gets no hash, so the built path equals the one served in
    // development.
    this.emitFile({ type: 'asset', fileName: FILE, source: manifest() })
  },
  configureServer(server) {
    server.middlewares.use(`/${FILE}`, (_, response) => {
      // Made anew for each request, since `generateBundle` doesn't run for the development server.
      response.setHeader('Content-Type', 'application/manifest+json')
      response.end(manifest())
    })
  },
})

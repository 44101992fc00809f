import { brotliCompressSync, constants, gzipSync } from 'node:zlib'
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import type { Plugin, Rollup } from 'vite'
import { settingsFor } from '../src/settings.ts'

/** The pages on which the app can start, with the piece of code that each is in. */
const firstPages = { in: '/src/pages/index/workbench.vue', out: '/src/sub-packages/login/pages/login.vue' }

/**
 * Names in the HTML all that the first screen needs, for a signed-in user the workbench with its first call to
 * the server, for others the sign-in page: it all comes in one wave.
 */
export const firstScreen = (): Plugin => ({
  name: 'first-screen',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle, chunk }) {
      const settings = settingsFor(process.env)
      html = html.replaceAll('__TITLE__', settings.productTitle).replace('__API__', settings.apiBaseUrl)
      if (!bundle || !chunk) return html.replace('__FIRST_SCREEN__', 'null')
      const chunks = Object.values(bundle).filter((part): part is Rollup.OutputChunk => part.type === 'chunk')
      const known = new Set(withImports(chunk, chunks))
      const files = Object.fromEntries(
        Object.entries(firstPages).map(([state, page]) => {
          const home = chunks.find(part => part.moduleIds.some(id => id.split('?')[0]!.endsWith(page)))
          const parts = home ? withImports(home, chunks).filter(part => !known.has(part)) : []
          const styles = parts.flatMap(part => [...(part.viteMetadata?.importedCss ?? [])])
          return [state, [...parts.map(part => part.fileName), ...new Set(styles)].map(file => `/${file}`)]
        }),
      )
      return html.replace('__FIRST_SCREEN__', JSON.stringify(files))
    },
  },
})

/** A piece of the built app, and all that it brings with it. */
export function withImports(start: Rollup.OutputChunk, chunks: Rollup.OutputChunk[]): Rollup.OutputChunk[] {
  const found = [start]
  for (const part of found) {
    for (const name of part.imports) {
      const next = chunks.find(other => other.fileName === name)
      if (next && !found.includes(next)) found.push(next)
    }
  }
  return found
}

/** Puts a compressed twin beside every file that gains by it. */
export const compressed = (): Plugin => ({
  name: 'compressed',
  apply: 'build',
  writeBundle({ dir }) {
    if (!dir) return
    for (const name of readdirSync(dir, { recursive: true, encoding: 'utf8' })) {
      const file = path.join(dir, name)
      if (!/\.(js|css|html|svg|json|webmanifest)$/.test(name) || !statSync(file).isFile()) continue
      const content = readFileSync(file)
      if (content.length < 800) continue
      const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } }
      writeFileSync(`${file}.br`, brotliCompressSync(content, quality))
      writeFileSync(`${file}.gz`, gzipSync(content, { level: 9 }))
    }
  },
})

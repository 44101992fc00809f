import { readFile, writeFile } from 'node:fs/promises'
import { readdirSync, statSync } from 'node:fs'
import path from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { Plugin } from 'vite'
import { entryOf, pagesOf, piecesOf } from './first-screen.ts'
import { HOME, isEveryday, pathOfPage, SIGN_IN, unitOf } from './units.ts'

/** The compressed kilobytes of HTML, script and styles that a start on a page may fetch with an empty cache. */
const BUDGETS = { signIn: 86, home: 106, everyday: 145, other: 250 }

function budgetOf(file: string): number {
  if (unitOf(file) === SIGN_IN) return BUDGETS.signIn
  if (unitOf(file) === HOME) return BUDGETS.home
  return isEveryday(file) ? BUDGETS.everyday : BUDGETS.other
}

async function compress(file: string): Promise<void> {
  const content = await readFile(file)
  await writeFile(`${file}.br`, await promisify(brotliCompress)(content))
  await writeFile(`${file}.gz`, await promisify(gzip)(content, { level: 9 }))
}

/** Puts compressed twins beside the files of text, and fails the build when a page is over its budget. */
export const compressed = (): Plugin => ({
  name: 'compressed',
  apply: 'build',
  async writeBundle({ dir = 'dist' }, bundle) {
    const names = readdirSync(dir, { recursive: true, encoding: 'utf8' })
    const texts = names.filter(name => /\.(js|css|html|svg|json|webmanifest)$/.test(name))
    await Promise.all(texts.map(name => compress(path.join(dir, name))))

    const pieces = piecesOf(bundle)
    const entry = entryOf(pieces)
    for (const [file, needed] of pagesOf(pieces)) {
      const parts = [...entry, ...needed].flatMap(piece => [
        piece.fileName,
        ...(piece.viteMetadata?.importedCss ?? []),
      ])
      const fetched = [...new Set(['index.html', ...parts])]
      const size = fetched.reduce((sum, name) => sum + statSync(path.join(dir, `${name}.br`)).size, 0) / 1000
      if (size > budgetOf(file))
        this.error(
          `${pathOfPage(file)} needs ${Math.ceil(size)} KB and may have ${budgetOf(file)}: import what is heavy on demand.`,
        )
    }
  },
})

import path from 'node:path'
import { minify, transformWithOxc, type Plugin, type Rollup } from 'vite'
import { beforeApp, type ScriptTable } from '../src/before-app.ts'
import { settingsFor } from '../src/settings.ts'
import { pathOfPage, SIGN_IN, standsAlone, unitOf } from './units.ts'

export const piecesOf = (bundle: Rollup.OutputBundle): Rollup.OutputChunk[] =>
  Object.values(bundle).filter(part => part.type === 'chunk')

/** A piece of the built app, and all that it brings with it. */
function withImports(start: Rollup.OutputChunk, chunks: Rollup.OutputChunk[]): Rollup.OutputChunk[] {
  const found = [start]
  for (const part of found) {
    for (const name of part.imports) {
      const next = chunks.find(other => other.fileName === name)
      if (next && !found.includes(next)) found.push(next)
    }
  }
  return found
}

/** The pieces that the HTML names by themselves. */
export const entryOf = (pieces: Rollup.OutputChunk[]): Rollup.OutputChunk[] =>
  pieces.filter(piece => piece.isEntry).flatMap(piece => withImports(piece, pieces))

/** The file of every page, with the pieces that it needs besides the entry's. */
export function pagesOf(pieces: Rollup.OutputChunk[]): Map<string, Rollup.OutputChunk[]> {
  const entry = entryOf(pieces)
  return new Map(
    pieces.flatMap(piece => {
      const needed = withImports(piece, pieces).filter(part => !entry.includes(part))
      return piece.moduleIds.filter(pathOfPage).map(file => [file, needed] as const)
    }),
  )
}

/**
 * The service worker keeps what the HTML names with "/assets/", so only the files of the sign-in page and the tab pages
 * have that.
 */
function scriptTable(pieces: Rollup.OutputChunk[]): ScriptTable {
  const entry = entryOf(pieces)
  const imported = new Set(pieces.flatMap(piece => piece.dynamicImports))
  const onDemand = pieces.filter(piece => imported.has(piece.fileName) && !entry.includes(piece))
  const needs = onDemand.map(piece => withImports(piece, pieces).filter(part => !entry.includes(part)))
  const pages: Record<string, number> = {}
  const kept: Rollup.OutputChunk[] = []
  for (const [file, needed] of pagesOf(pieces)) {
    const page = pathOfPage(file)!
    pages[standsAlone(file) ? page : path.posix.dirname(page)] = onDemand.indexOf(needed[0]!)
    if (unitOf(file) === SIGN_IN || (page.startsWith('/pages/index/') && standsAlone(file)))
      kept.push(...needed)
  }
  const all = [...new Set(needs.flat())]
  const numbersOf = ([own, ...others]: Rollup.OutputChunk[]) => [
    all.indexOf(own!),
    // In order they are smaller when compressed.
    ...others.map(piece => all.indexOf(piece)).sort((a, b) => a - b),
  ]
  return {
    files: all.map(piece => (kept.includes(piece) ? `/${piece.fileName}` : path.basename(piece.fileName))),
    needs: needs.map(numbersOf),
    pages,
  }
}

/** The text of `beforeApp` with what it is given, translated as all other code is. */
async function beforeAppScript(pieces: Rollup.OutputChunk[], target: string[]): Promise<string> {
  const given = [scriptTable(pieces), settingsFor(process.env).apiBaseUrl].map(value => JSON.stringify(value))
  const { code } = await transformWithOxc(`(${beforeApp})(${given})`, 'before-app.js', { target })
  return (await minify('before-app.js', code, { compress: { target } })).code
}

/** Tells the HTML what each page needs, so that the first one comes in one wave with the entry. */
export const firstScreen = (target: string[]): Plugin => ({
  name: 'first-screen',
  // `importPiece` does what the build tool would add to each import on demand.
  load: id =>
    id.endsWith('vite/preload-helper.js') ? 'export const __vitePreload = load => load()' : undefined,
  // `importPiece` fetches all scripts of a piece at once, and imports it when they have come. The HTML has their
  // hashes; here they would be bytes that nothing compresses.
  generateBundle(_, bundle) {
    const names = piecesOf(bundle).map(({ fileName }) => fileName.slice(0, -'-1234567.js'.length))
    const twin = names.find((name, place) => names.indexOf(name) < place)
    if (twin) this.error(`Two pieces are called ${twin}.`)
    for (const piece of piecesOf(bundle)) {
      piece.code = piece.code.replace(/\bimport\(`\.\/([\w.-]+)-[\w-]{7}\.js`\)/g, 'importPiece(`$1`)')
      if (/\bimport\(/.test(piece.code))
        this.error(`${piece.fileName} has an import on demand of another form.`)
    }
  },
  transformIndexHtml: {
    order: 'post',
    async handler(html, { bundle }) {
      const script = await beforeAppScript(bundle ? piecesOf(bundle) : [], target)
      return (
        html
          .replaceAll('__TITLE__', settingsFor(process.env).productTitle)
          // Its indents and comments would travel with every start.
          .replace(/^ *(\/\/.*\n|\/\*.*\*\/\n)?/gm, '')
          .replace('__BEFORE_APP__', () => script)
      )
    },
  },
})

import { createHash } from 'node:crypto'
import type { Plugin, Rollup } from 'vite'
import { withImports } from './first-screen.ts'

// Which pieces the built app comes in. What the first screens need comes as one piece each. The pages of a folder
// come together, so that the next one opens at once. What areas share is cut by who uses it: an area fetches no
// component that it doesn't show, and none twice.

interface ModuleInfo {
  importedIds: readonly string[]
  importers: readonly string[]
}
interface Context {
  getModuleInfo(id: string): ModuleInfo | null
}

const firstScreens = {
  /** What a person sees who isn't signed in, and all that runs under every page. */
  app: [/\/src\/main\.ts$/, /\/src\/sub-packages\/login\/pages\/login\.vue$/],
  home: [/\/src\/pages\/index\/(workbench|news|my)\.vue$/],
}

/** Captures the area of a page, and its folder there if it has one. */
const page = /\/src\/sub-packages\/([\w-]+)\/pages?\/(?:([\w-]+)\/)?/

/** The script that a page may fetch besides the first screens, uncompressed. A heavy library doesn't fit into it. */
const PAGE_BUDGET = 400_000

/** The modules that come with these, without those that are fetched on demand. */
function closure(starts: string[], context: Context): Set<string> {
  const found = new Set(starts)
  for (const id of found) for (const next of context.getModuleInfo(id)?.importedIds ?? []) found.add(next)
  return found
}

/** Who brings a module with it: folders of pages as "area.folder", and modules that are fetched on demand by their id. */
function usersOf(id: string, context: Context): string[] {
  const users = new Set<string>()
  const reached = new Set([id])
  for (const module of reached) {
    const [, area, folder = 'pages'] = page.exec(module) ?? []
    const importers = context.getModuleInfo(module)?.importers ?? []
    if (area) users.add(`${area}.${folder}`)
    else if (!importers.length) users.add(module)
    else for (const importer of importers) reached.add(importer)
  }
  return [...users]
}

const isOnDemand = (user: string) => user.includes('/')

function makeChunks() {
  const allIds = new Set<string>()
  let places: [name: string, ids: Set<string>][] | undefined

  /** Names the piece of a module; nothing leaves it to the bundler. */
  function nameOf(id: string, context: Context): string | null {
    if (/node_modules\/(@vue|vue)\/|plugin-vue:export-helper/.test(id)) return 'vue'
    places ??= Object.entries(firstScreens).map(([name, marks]) => {
      const starts = [...allIds].filter(known => marks.some(mark => mark.test(known)))
      return [name, closure(starts, context)] as [string, Set<string>]
    })
    const place = places.find(([, ids]) => ids.has(id))
    if (place) return place[0]
    const users = usersOf(id, context)
    if (users.every(isOnDemand)) return null
    if (users.length === 1) return users[0]!
    const areas = new Set(
      users.map(user => (isOnDemand(user) ? user.split('/').at(-1)! : user.split('.')[0]!)),
    )
    const names = [...areas].sort().join()
    return areas.size === 1 ? names : `shared.${createHash('sha1').update(names).digest('hex').slice(0, 6)}`
  }

  const plugin: Plugin = {
    name: 'chunks',
    moduleParsed: ({ id }) => void allIds.add(id),
    generateBundle(_, bundle) {
      const pieces = Object.values(bundle).filter((part): part is Rollup.OutputChunk => part.type === 'chunk')
      for (const piece of pieces.filter(({ moduleIds }) => moduleIds.some(id => page.test(id)))) {
        const size = withImports(piece, pieces)
          .filter(({ name }) => name !== 'vue' && !(name in firstScreens))
          .reduce((sum, { code }) => sum + code.length, 0)
        if (size > PAGE_BUDGET)
          this.error(
            `The pages of ${piece.name} fetch ${size} bytes of script: import heavy libraries on demand.`,
          )
      }
    },
  }
  return { nameOf, plugin }
}

export const chunks = makeChunks()

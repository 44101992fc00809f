import type { Plugin, Rollup } from 'vite'
import { withImports } from './first-screen.ts'

// Which pieces the built app comes in. What the first screens need comes as one piece each. The pages of a folder
// come together, so that the next one opens at once. What areas share comes in few pieces, because on a weak
// network a round trip costs as much as 30 KB: "dialogs" has what they share with the dialogs that are fetched on
// demand, two areas that share much have a piece for it, and all the rest is "common".

interface ModuleInfo {
  code: string | null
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

/** Joins the names of two areas in the name of the piece that they share. */
const PAIR = '.and.'
/** How much source two areas must share to get a piece of their own. */
const WORTH_A_FILE = 15_000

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
  let pairSizes: Map<string, number> | undefined

  function placeOf(id: string, context: Context): string | null {
    if (/node_modules\/(@vue|vue)\/|plugin-vue:export-helper/.test(id)) return 'vue'
    places ??= Object.entries(firstScreens).map(([name, marks]) => {
      const starts = [...allIds].filter(known => marks.some(mark => mark.test(known)))
      return [name, closure(starts, context)] as [string, Set<string>]
    })
    const place = places.find(([, ids]) => ids.has(id))
    if (place) return place[0]
    const users = usersOf(id, context)
    if (users.every(isOnDemand)) return null
    if (users.some(isOnDemand)) return 'dialogs'
    if (users.length === 1) return users[0]!
    const areas = [...new Set(users.map(user => user.split('.')[0]!))].sort()
    return areas.length > 2 ? 'common' : areas.join(PAIR)
  }

  /** Names the piece of a module; nothing leaves it to the bundler. */
  function nameOf(id: string, context: Context): string | null {
    if (!pairSizes) {
      pairSizes = new Map()
      for (const known of allIds) {
        const place = placeOf(known, context)
        const size = /\.css$/.test(known) ? 0 : (context.getModuleInfo(known)?.code?.length ?? 0)
        if (place?.includes(PAIR)) pairSizes.set(place, (pairSizes.get(place) ?? 0) + size)
      }
    }
    const place = placeOf(id, context)
    return place?.includes(PAIR) && (pairSizes.get(place) ?? 0) < WORTH_A_FILE ? 'common' : place
  }

  /**
   * The code of pages is fetched while the screen is quiet. This line has the browser compile all of it then, and not
   * function by function while the page opens. The first screens can't wait for that.
   */
  function bannerOf({ name, moduleIds }: Rollup.RenderedChunk): string {
    const isForPages =
      name === 'common' || name.includes(PAIR) || moduleIds.some(id => id.includes('/src/sub-packages/'))
    return isForPages && !(name in firstScreens) ? '//# allFunctionsCalledOnLoad' : ''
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
  return { nameOf, bannerOf, plugin }
}

export const chunks = makeChunks()

import type { Plugin } from 'vite'

// Which pieces the built app comes in. What the first screens need comes as one piece each; the pages of an area
// come together, so that the next page of an area opens at once; what several areas share is fetched once.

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

const area = /\/src\/sub-packages\/([\w-]+)\//

/** The modules that come with these, without those that are fetched on demand. */
function closure(starts: string[], context: Context): Set<string> {
  const found = new Set(starts)
  for (const id of found) for (const next of context.getModuleInfo(id)?.importedIds ?? []) found.add(next)
  return found
}

function makeChunks() {
  const allIds = new Set<string>()
  let places: [name: string, ids: Set<string>][] | undefined
  const owners = new Map<string, Set<string>>()

  /** The areas that use a module, or the module on demand that it comes with. */
  function ownersOf(id: string, context: Context, path = new Set<string>()): Set<string> {
    const known = owners.get(id)
    if (known) return known
    const own = area.exec(id)?.[1]
    if (own) return new Set([own])
    if (path.has(id)) return new Set()
    path.add(id)
    const importers = context.getModuleInfo(id)?.importers ?? []
    const found = new Set(importers.flatMap(importer => [...ownersOf(importer, context, path)]))
    if (!importers.length) found.add(id)
    path.delete(id)
    if (!path.size) owners.set(id, found)
    return found
  }

  /** Names the piece of a module; nothing leaves it to the bundler. */
  function nameOf(id: string, context: Context): string | null {
    if (/node_modules\/(@vue|vue)\/|plugin-vue:export-helper/.test(id)) return 'vue'
    places ??= Object.entries(firstScreens).map(([name, marks]) => {
      const starts = [...allIds].filter(known => marks.some(mark => mark.test(known)))
      return [name, closure(starts, context)] as [string, Set<string>]
    })
    const place = places.find(([, ids]) => ids.has(id))
    if (place) return place[0]
    const [owner, ...others] = ownersOf(id, context)
    if (others.length) return /node_modules\/(vant|@vant)\//.test(id) ? 'kit' : 'parts'
    return owner && !owner.includes('/') ? owner : null
  }

  const plugin: Plugin = { name: 'chunks', moduleParsed: ({ id }) => void allIds.add(id) }
  return { nameOf, plugin }
}

export const chunks = makeChunks()

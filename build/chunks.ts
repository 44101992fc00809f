// Which pieces the built app comes in. What every start needs is "app" and "vue". All other code is first sorted
// by the units that need it (`units.ts`). That wastes no byte, but a list would come in fifty files; so pieces are
// joined wherever the requests that this saves are worth more than the bytes that it adds.
import type { Plugin, Rollup } from 'vite'
import { HOME, pathOfPage, SIGN_IN, standsAlone, unitOf } from './units.ts'

/** How much source one more request is worth on a weak network. */
const REQUEST = 16_000
/** How much the wait for a first screen or an everyday page counts, beside 1 for any other. */
const EVERYDAY = 12

interface Unit {
  isFirstScreen: boolean
  weight: number
  /** The modules that it starts from. */
  files: string[]
}

interface Piece {
  modules: string[]
  size: number
  /** The units that fetch it. */
  users: Set<Unit>
  /** The pieces that come with it, itself among them. */
  brings: Set<Piece>
}

const sum = <T>(parts: Iterable<T>, valueOf: (part: T) => number) =>
  [...parts].reduce((total, part) => total + valueOf(part), 0)

/** What joining two pieces saves their users, if anything. */
function savingOf(a: Piece, b: Piece): number {
  // A first screen fetches nothing that it doesn't need.
  if ([...a.users, ...b.users].some(user => user.isFirstScreen && a.users.has(user) !== b.users.has(user)))
    return 0
  const saved = REQUEST * sum(a.users, user => (b.users.has(user) ? user.weight : 0))
  const added = (from: Piece, to: Piece) =>
    sum(from.brings, piece => {
      const newUsers = sum(to.users, user => (piece.users.has(user) ? 0 : user.weight))
      return newUsers * (piece.size + (piece === from ? 0 : REQUEST))
    })
  return saved && saved - added(a, b) - added(b, a)
}

/** Whether one brings the other by way of a third piece, with which they would import each other in a circle. */
const bringsIndirectly = (a: Piece, b: Piece) =>
  [...a.brings].some(between => between !== a && between !== b && between.brings.has(b))

function join(small: Piece, kept: Piece, pieces: Set<Piece>): void {
  kept.modules.push(...small.modules)
  kept.size += small.size
  const users = [...small.users, ...kept.users]
  const brought = [...small.brings, ...kept.brings].filter(piece => piece !== small)
  for (const piece of brought) for (const user of users) piece.users.add(user)
  pieces.delete(small)
  for (const { brings } of pieces)
    if (brings.delete(small) || brings.has(kept)) for (const piece of brought) brings.add(piece)
}

/** Gives every piece, the smallest first, to the partner with which it saves most, until nothing is saved any more. */
function joinWhereItPays(pieces: Set<Piece>): void {
  const before = pieces.size
  for (const piece of [...pieces].sort((a, b) => a.size - b.size)) {
    const best = [...pieces]
      .map(partner => ({ partner, saving: partner === piece ? 0 : savingOf(piece, partner) }))
      .filter(({ saving }) => saving > 0)
      .sort((a, b) => b.saving - a.saving)
      .find(({ partner }) => !bringsIndirectly(piece, partner) && !bringsIndirectly(partner, piece))
    if (best) join(piece, best.partner, pieces)
  }
  if (pieces.size < before) joinWhereItPays(pieces)
}

function unitsOf(modules: Rollup.ModuleInfo[]): Map<string, Unit> {
  const units = new Map<string, Unit>()
  for (const file of new Set(modules.flatMap(module => module.dynamicallyImportedIds))) {
    const name = pathOfPage(file) ? unitOf(file) : file
    const isFirstScreen = name === HOME || name === SIGN_IN
    const weight = pathOfPage(file) && standsAlone(file) ? EVERYDAY : 1
    units.set(name, { isFirstScreen, weight, files: [...(units.get(name)?.files ?? []), file] })
  }
  return units
}

/** The name of each module's piece. What only code on demand needs is left to the bundler. */
function cut(modules: Rollup.ModuleInfo[], styleSizes: Map<string, number>): Map<string, string> {
  const byId = new Map(modules.map(module => [module.id, module]))
  const names = new Map<string, string>()
  /** These modules and all that they import, as far as it has no piece yet. */
  function closure(starts: string[]): string[] {
    const found = new Set(starts)
    for (const id of found)
      for (const next of byId.get(id)?.importedIds ?? []) if (!names.has(next)) found.add(next)
    return [...found]
  }

  const units = unitsOf(modules)
  const [home = [], signIn = []] = [HOME, SIGN_IN].map(name => closure(units.get(name)?.files ?? []))
  const entry = closure(modules.filter(module => module.isEntry).map(module => module.id))
  for (const id of [...entry, ...home.filter(id => signIn.includes(id))])
    names.set(id, /node_modules\/(@vue|vue)\//.test(id) ? 'vue' : 'app')

  const usersOf = new Map<string, Set<Unit>>()
  for (const unit of units.values())
    for (const id of closure(unit.files)) usersOf.set(id, (usersOf.get(id) ?? new Set<Unit>()).add(unit))

  const byUsers = new Map<string, Piece>()
  const pieceOf = new Map<string, Piece>()
  for (const [id, users] of usersOf) {
    if (![...users].some(unit => pathOfPage(unit.files[0]!))) continue
    const key = [...users].map(unit => unit.files[0]).join()
    const piece = byUsers.get(key) ?? { modules: [], size: 0, users, brings: new Set() }
    piece.modules.push(id)
    piece.size += styleSizes.get(id) ?? byId.get(id)?.code?.length ?? 0
    byUsers.set(key, piece)
    pieceOf.set(id, piece)
  }
  const pieces = new Set(byUsers.values())
  for (const piece of pieces)
    piece.brings = new Set(closure(piece.modules).flatMap(id => pieceOf.get(id) ?? []))

  joinWhereItPays(pieces)

  for (const [index, piece] of [...pieces].entries()) {
    const page = piece.modules.find(pathOfPage)
    for (const id of piece.modules) names.set(id, page ? unitOf(page) : `shared${index}`)
  }
  return names
}

function makeChunks() {
  let names = new Map<string, string>()
  const styleSizes = new Map<string, number>()
  const plugin: Plugin = {
    name: 'chunks',
    apply: 'build',
    // By the end of the build a style's module is empty.
    transform: { filter: { id: /\.css$/ }, handler: (css, id) => void styleSizes.set(id, css.length) },
    buildEnd() {
      // Sorted, so that the same sources are always cut in the same way.
      names = cut(
        [...this.getModuleIds()].sort().flatMap(id => this.getModuleInfo(id) ?? []),
        styleSizes,
      )
    },
  }

  /**
   * The code of pages is fetched while the screen is quiet. This line has the browser compile all of it then, and not
   * function by function while the page opens. The first screens can't wait for that.
   */
  function bannerOf({ name, moduleIds }: Rollup.RenderedChunk): string {
    const isForLater = moduleIds.some(id => names.has(id)) && !['app', 'vue', HOME, SIGN_IN].includes(name)
    return isForLater ? '//# allFunctionsCalledOnLoad' : ''
  }

  return { plugin, nameOf: (id: string) => names.get(id) ?? null, bannerOf }
}

export const chunks = makeChunks()

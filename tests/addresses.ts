import { readdirSync } from 'node:fs'

/** An address of a page that shows a real record of the demonstration companies. */
export interface Visit {
  address: string
  /** The mobile number of who opens it; by default the brand's owner. */
  as?: string
  /** The address that is opened first, for a page that works on what the one below it has loaded. */
  over?: string
  /** The page has nothing below its title bar, or not before something is searched for. */
  isBare?: true
}

/** What a file of `addresses/` exports. A page that needs no query needs no entry. */
export type Addresses = (string | Visit)[]

const folder = new URL('addresses/', import.meta.url)
const lists = await Promise.all(
  readdirSync(folder).map(file => import(new URL(file, folder).href) as Promise<{ default: Addresses }>),
)

export const listedVisits: Visit[] = lists
  .flatMap(list => list.default)
  .map(entry => (typeof entry === 'string' ? { address: entry } : entry))

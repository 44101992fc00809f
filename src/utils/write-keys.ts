import { getCurrentPages } from '@/platform/pages'

type Params = Record<string, unknown>

/** What tells the tries of a write that makes something new, or moves something on, each time it is sent. */
export interface EntryRules {
  /** What it is done to, where one page does it to several things: tries for the same are one entry. */
  subject?: (data: Params) => unknown
  /** The fields that the phone fills in: they differ from try to try. */
  filledIn?: readonly string[]
}

/** A write whose reply was lost: the server may have taken it all the same. */
export interface LostWrite {
  /** The page on which it can be tried again. */
  page: number | undefined
  target: string
  key: string
  /** Rises with each change of the content. */
  version: number
  content: string
}

interface WriteTry {
  /** For the header by which the server knows a write that it has taken already. */
  key: string
  /** The same is still under way: this is a second tap. */
  isSecondTap: boolean
  /** The one before may have been taken, and this one would be taken beside it. */
  mayDouble: boolean
  succeeded(): void
  lost(): LostWrite
  ended(): void
}

const lostWrites = new Set<LostWrite>()
const underWay = new Set<string>()
/** Nobody may guess it: who repeats a registration with it is signed in. */
const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

const pageId = () => getCurrentPages().at(-1)?.id
const recordOf = ({ id, ids }: Params) => id ?? ids
/** A record that has an id already is edited, which does no harm a second time. */
const isEdit = (url: string, { id }: Params) => !!id && /\/(addOrUpdate|conditionUpdate)/.test(url)

/** Begins a write; after a lost reply to the same page it goes on with that one's key. */
export function tryWrite(url: string, data: Params, entry?: EntryRules): WriteTry {
  const { subject = recordOf, filledIn = [] } = entry ?? {}
  const page = pageId()
  const target = JSON.stringify([url, subject(data)])
  const content = JSON.stringify(data, (name, value: unknown) =>
    filledIn.includes(name) ? undefined : value,
  )
  const earlier = [...lostWrites].find(lost => lost.page === page && lost.target === target)
  const { key, version } = earlier ?? { key: newKey(), version: 0 }
  const write = { page, target, key, content, version: content === earlier?.content ? version : version + 1 }
  const isOnce = !!entry && !isEdit(url, data)
  const tap = JSON.stringify([page, url, content])
  const isSecondTap = underWay.has(tap)
  underWay.add(tap)
  return {
    key: `${key} ${write.version}${isOnce ? ' once' : ''}`,
    isSecondTap,
    mayDouble: isOnce && !!earlier,
    succeeded: () => void lostWrites.delete(earlier!),
    lost() {
      lostWrites.delete(earlier!)
      lostWrites.add(write)
      return write
    },
    ended: () => void underWay.delete(tap),
  }
}

/** What the user enters on this page from now on is something else than what he has tried to save before. */
export function beginEntry(): void {
  for (const lost of lostWrites) if (lost.page === pageId()) lostWrites.delete(lost)
}

import { drawPicture, drawRecording, type Motif } from '../demo/media'
import type { Company } from '../model/organisation'
import type { Services } from './calls'
import type { Database, Row } from './database'

/** What a seed fills; every date counts from `now`. */
export interface Seeding {
  db: Database
  now: Date
  /** Puts a drawn picture into the upload store and answers with its stored path; variants differ in colour. */
  picture: (motif: Motif, variant?: number) => string
  /** The same for a sound of so many seconds. */
  recording: (seconds?: number) => string
  /** Gives a company what it would have got by registering. */
  setUpCompany: (company: Company) => void
}

/** What a file of `server/seed/` exports. */
export interface Seed {
  /** The seeds, by the names of their files, whose rows this one needs. */
  after: readonly string[]
  default: (seeding: Seeding) => void
}

/** The seeds, each behind those that it comes after. */
export function inOrder(seeds: ReadonlyMap<string, Seed>): Seed[] {
  const ordered = new Set<Seed>()
  const place = (name: string, waiting: string[]): void => {
    const seed = seeds.get(name)
    if (!seed) throw new Error(`seed ${waiting.at(-1)} comes after ${name}, which doesn't exist`)
    if (waiting.includes(name))
      throw new Error(`seeds wait for each other: ${[...waiting, name].join(' → ')}`)
    if (!seed.after) throw new Error(`seed ${name} must export "after", the seeds whose rows it needs`)
    if (ordered.has(seed)) return
    for (const earlier of seed.after) place(earlier, [...waiting, name])
    ordered.add(seed)
  }
  for (const name of seeds.keys()) place(name, [])
  return [...ordered]
}

interface Seeded extends Row {
  /** Changes whenever a seed does. */
  version: string
}

const seeded = (db: Database) => db.table<Seeded>('seeded')

/** Which version of the seeds filled the data; nothing for data that is still empty. */
export const seededVersion = (db: Database): string | undefined => {
  const [first] = seeded(db).list()
  return first && (first.version ?? 'unknown')
}

const VARIANTS = 6

export function fill({ api, db, files, clock }: Services, seeds: Seed[], version: string): void {
  const now = clock.now()
  const seeding: Seeding = {
    db,
    now,
    setUpCompany: company => api.setUp({ db, now, company }),
    picture: (motif, variant = 0) =>
      files.keepAs(`demo-${motif}-${variant % VARIANTS}.png`, () => drawPicture(motif, variant % VARIANTS)),
    recording: (seconds = 6) => files.keepAs(`demo-recording-${seconds}.wav`, () => drawRecording(seconds)),
  }
  db.write(() => {
    for (const seed of seeds) seed.default(seeding)
    seeded(db).insert({ version })
  })
}

import { vi } from 'vitest'
import type { DeclaredCall } from './frame/api'
import { perform, type Services } from './frame/calls'
import { Table, type Database, type Row } from './frame/database'
import { exampleOf, isRecord, type RawInput } from './frame/reader'
import { Refusal } from './frame/refusal'
import { whoHolds } from './frame/sign-in'

// For tests: makes up input for any declared call and watches what the call does with it.

/** The id of a made-up company and of its one row in each table. */
export const FOREIGN_ID = 7_000_000
/** What stands in every text of those rows. */
export const FOREIGN_TEXT = '别家的机密'

/** Ids from here on belong to no row. */
const UNUSED_ID = 9_000_000
/** Stands in where nothing tells what an id is of: it is a colleague, a department and a row of most kinds. */
const LIKELY_ID = 5
const VARIANTS = 3

type AnyRow = Row & RawInput

function foreignCopy(row: AnyRow): AnyRow {
  const fields = Object.entries(row).map(([field, value]) => {
    if (/(^|_)id$/.test(field) && typeof value === 'number') return [field, value && FOREIGN_ID]
    if (/_ids$/.test(field)) return [field, [FOREIGN_ID]]
    if (/phone|mobile/.test(field)) return [field, '19900000000']
    return [field, typeof value === 'string' && /\p{Script=Han}/u.test(value) ? FOREIGN_TEXT : value]
  })
  return Object.fromEntries(fields) as AnyRow
}

/** Each id of an input, with the way to it. */
function idsIn(value: unknown, way: string[] = []): { way: string[]; id: number }[] {
  if (typeof value === 'number') return value >= UNUSED_ID ? [{ way, id: value }] : []
  if (!isRecord(value) && !Array.isArray(value)) return []
  return Object.entries(value).flatMap(([key, inner]) => idsIn(inner, [...way, key]))
}

function withValue<T>(holder: T, [key, ...rest]: string[], value: number): T {
  if (key === undefined) return value as T
  const copy = (Array.isArray(holder) ? [...holder] : { ...holder }) as RawInput
  copy[key] = withValue(copy[key], rest, value)
  return copy as T
}

const undone = Symbol('undone')

function withoutKeeping(db: Database, work: () => void): void {
  try {
    db.write(() => {
      work()
      throw undone
    })
  } catch (error) {
    if (error !== undone) throw error
  }
}

interface WorkingInput {
  input: RawInput
  /** The same input, each time with one of its ids replaced by the foreign one. */
  withForeignIds: (readonly [field: string, input: RawInput])[]
}

/** Adds the foreign company to the server's data; calls are then tried as the holder of the token. */
export function prober(services: Services, token: string) {
  const { db } = services
  const { company } = whoHolds(db, token)!
  const ownRows = (rows: Table<AnyRow>) => rows.list({ company_id: company.id })

  db.table<AnyRow>('company').insert(foreignCopy({ ...company }))
  for (const name of db.names()) {
    const [first] = ownRows(db.table(name))
    if (first && name !== 'session') db.table<AnyRow>(name).insert(foreignCopy(first))
  }

  const watched = Table.prototype as Table<AnyRow>
  const lookUps = [vi.spyOn(watched, 'find'), vi.spyOn(watched, 'list')]
  const changes = [vi.spyOn(watched, 'insert'), vi.spyOn(watched, 'update'), vi.spyOn(watched, 'remove')]

  /** Makes a call and undoes it. The reply and what was written come as JSON text. */
  function attempt(call: DeclaredCall, input: RawInput) {
    const outcome = { isRefused: false, reply: '', writes: '' }
    for (const spy of [...lookUps, ...changes]) spy.mockClear()
    try {
      withoutKeeping(db, () => {
        outcome.reply = JSON.stringify(perform(services, call, input, { token, origin: '' }) ?? null)
        outcome.writes = JSON.stringify(changes.map(({ mock }) => mock.calls))
      })
      return outcome
    } catch (error) {
      if (!(error instanceof Refusal))
        throw new Error(`crashed on ${JSON.stringify(input).slice(0, 1000)}`, { cause: error })
      return { ...outcome, isRefused: true, reply: JSON.stringify([error.message, error.data]) }
    }
  }

  /** Where the last attempt looked for this id: a value that the company has there. */
  function ownValueFor(id: number, variant: number): number | undefined {
    for (const { mock } of lookUps)
      for (const [place, [match = {}]] of mock.calls.entries()) {
        const field = Object.keys(match).find(field => match[field] === id)
        if (!field) continue
        const values = ownRows(mock.contexts[place] as Table<AnyRow>)
          .map(row => row[field])
          .filter(Boolean)
        if (values.length) return values[Math.floor((values.length * variant) / VARIANTS)] as number
      }
  }

  /** As many of the fields as the call accepts together: one that is refused would hide what the others do. */
  function acceptedPart(call: DeclaredCall, whole: RawInput): RawInput {
    const isAccepted = (input: RawInput) => !attempt(call, input).isRefused
    if (isAccepted(whole)) return whole
    const isNeeded = (field: string) => {
      const { empty, mayBeLeftOut } = call.fields[field]!.rules
      return field === 'id' || !(empty || mayBeLeftOut)
    }
    let part = Object.fromEntries(Object.entries(whole).filter(([field]) => isNeeded(field)))
    if (!isAccepted(part)) return whole
    for (const [field, value] of Object.entries(whole))
      if (isAccepted({ ...part, [field]: value })) part = { ...part, [field]: value }
    return part
  }

  /** Begins with ids of nothing and replaces them one by one, by what the handler looks them up in. */
  function workingInput(call: DeclaredCall, variant: number): WorkingInput {
    let input = exampleOf(call.fields, UNUSED_ID + variant)
    const ways = idsIn(input).map(({ way }) => way)
    for (const [place, way] of ways.entries()) input = withValue(input, way, UNUSED_ID + place)
    for (let open = idsIn(input); open.length; open = idsIn(input)) {
      attempt(call, input)
      const known = open.map(({ way, id }) => ({ way, value: ownValueFor(id, variant) })).find(id => id.value)
      input = withValue(input, (known ?? open[0]!).way, known?.value ?? LIKELY_ID)
    }
    const accepted = acceptedPart(call, input)
    const withForeignId = (way: string[]) =>
      withValue({ ...accepted, [way[0]!]: input[way[0]!] }, way, FOREIGN_ID)
    return { input: accepted, withForeignIds: ways.map(way => [way.join('.'), withForeignId(way)]) }
  }

  /** Inputs with the company's own ids, in which rows and codes vary; those that the call accepts stand first. */
  function workingInputs(call: DeclaredCall) {
    const isRefused = ({ input }: WorkingInput) => Number(attempt(call, input).isRefused)
    const inputs = Array.from({ length: VARIANTS }, (_, variant) => workingInput(call, variant))
    return inputs.sort((a, b) => isRefused(a) - isRefused(b)) as [WorkingInput, ...WorkingInput[]]
  }

  return { attempt, workingInputs }
}

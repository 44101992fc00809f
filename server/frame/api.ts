import type { Company, Member, Person } from '../model/organisation'
import type { Collection, Database, Row } from './database'
import type { Params } from './params'
import type { Proofs } from './proofs'

/** A refusal that the user is told about; everything that the call wrote is undone. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
    readonly data: unknown,
  ) {
    super(message)
  }
}

export const refuse = (message: string, code = 1, data: unknown = null) => new Refusal(message, code, data)

/** The code by which the app knows that nobody is signed in. */
export const NOT_SIGNED_IN = 100

export interface UploadedFile {
  name: string
  bytes: Uint8Array
}

/** What a call may use besides what it was sent. */
export interface OpenCall {
  db: Database
  now: Date
  proofs: Proofs
  /** The address of a stored path, or nothing for none. */
  link: (path: string) => string
  /** Keeps an uploaded file and answers with its stored path. */
  store: (file: UploadedFile) => string
}

export interface Call extends OpenCall {
  user: Person
  company: Company
  /** The user's place in the company. */
  member: Member
  token: string
  /** Whether a right such as "clue_data" is granted to the user. */
  may: (right: string) => boolean
}

/** What a call asks of the user; a right is named like "clue_setting". */
export interface Needs {
  admin?: true
  owner?: true
  right?: string
}

export interface Declared {
  method: 'GET' | 'POST'
  path: string
  /** Nothing for calls that need no sign-in. */
  needs?: Needs
  run: (params: Params, call: Call) => unknown
}

type Handler<C> = (params: Params, call: C) => unknown
type Declare = {
  (path: string, run: Handler<Call>): void
  (path: string, needs: Needs, run: Handler<Call>): void
}

/** Where an area declares its calls; what a call returns becomes the data of its reply. */
export class Api {
  readonly declared: Declared[] = []

  private declare(method: 'GET' | 'POST'): Declare {
    return (path: string, first: Needs | Handler<Call>, second?: Handler<Call>) => {
      if (typeof first === 'function') this.declared.push({ method, path, needs: {}, run: first })
      else this.declared.push({ method, path, needs: first, run: second! })
    }
  }

  readonly get = this.declare('GET')
  readonly post = this.declare('POST')

  /** For calls that need no sign-in. */
  readonly open = {
    get: (path: string, run: Handler<OpenCall>) => void this.declared.push({ method: 'GET', path, run }),
    post: (path: string, run: Handler<OpenCall>) => void this.declared.push({ method: 'POST', path, run }),
  }
}

export type Area = (api: Api) => void

/** What the seed of an area fills; every date counts from `now`. */
export interface Seeding {
  db: Database
  now: Date
}

export type Seed = (seeding: Seeding) => void

/** The row with this id, if it belongs to the company; else the call is refused. */
export function own<T extends Row & { company_id: number }>(
  rows: Collection<T>,
  id: number,
  company: Company,
  message = '记录不存在或已删除',
): T {
  const row = rows.get(id)
  if (row?.company_id !== company.id) throw refuse(message)
  return row
}

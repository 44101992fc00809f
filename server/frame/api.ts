import { types } from 'node:util'
import type { Right } from '../../src/store/records/rights'
import type { Company, Member, Person } from '../model/organisation'
import type { Database } from './database'
import type { UploadedFile } from './files'
import type { Proofs } from './proofs'
import type { Fields, Input, RawInput } from './reader'
import { refuse } from './refusal'

export { own } from './own'
export { refuse } from './refusal'
export type { Seeding } from './seeds'

/** What a call may use besides its input. */
export interface OpenCall {
  db: Database
  now: Date
  proofs: Proofs
  /** The address of a stored path, or nothing for none. */
  link: (path: string) => string
  /** Keeps an uploaded file and answers with its stored path. */
  store: (file: UploadedFile) => string
  /** Lets every area give a company that was just made what it needs to start work. */
  setUpCompany: (company: Company) => void
}

export interface Call extends OpenCall {
  user: Person
  company: Company
  /** The user's place in the company. */
  member: Member
  token: string
  /** Whether the user holds a right; administrators hold them all. */
  may: (right: Right) => boolean
}

/** Who may make a call; of a list of rights, one is enough. */
export type Needs = 'any member' | 'admin' | 'owner' | Right | readonly Right[]

type Method = 'GET' | 'POST'

export interface DeclaredCall {
  method: Method
  path: string
  needs: Needs | 'no sign-in'
  fields: Fields
  isDownload?: boolean
  run: (input: RawInput, call: Call) => unknown
}

type Handler<F, C> = (input: Input<F>, call: C) => unknown

interface NewCompany {
  db: Database
  now: Date
  company: Company
}

/** Where an area declares its calls; what a handler returns becomes the data of its reply. */
export class Api {
  readonly calls: DeclaredCall[] = []
  private readonly companySetUps: ((created: NewCompany) => void)[] = []

  readonly get = this.declarer('GET')
  readonly post = this.declarer('POST')

  /** A GET that answers with a file. Its refusals have an error status, so that nobody saves one as the file. */
  readonly download = this.declarer('GET', true)

  /** For calls that need no sign-in. */
  readonly open = { get: this.openDeclarer('GET'), post: this.openDeclarer('POST') }

  /** Gives every company that registers what this area needs in it: rules, tags, templates. */
  onNewCompany(setUp: (created: NewCompany) => void): void {
    this.companySetUps.push(setUp)
  }

  setUp(created: NewCompany): void {
    for (const setUp of this.companySetUps) setUp(created)
  }

  private declarer(method: Method, isDownload = false) {
    return <F extends Fields>(path: string, needs: Needs, fields: F, run: Handler<F, Call>): void =>
      this.add({ method, path, needs, fields, isDownload, run: run as DeclaredCall['run'] })
  }

  private openDeclarer(method: Method) {
    return <F extends Fields>(path: string, fields: F, run: Handler<F, OpenCall>): void =>
      this.add({ method, path, needs: 'no sign-in', fields, run: run as DeclaredCall['run'] })
  }

  private add(call: DeclaredCall): void {
    const { method, path, run } = call
    if (this.calls.some(other => other.path === path && other.method === method))
      throw new Error(`${method} ${path} is declared twice`)
    if (types.isAsyncFunction(run))
      throw new Error(`${path} has an async handler, whose writes would escape its transaction`)
    this.calls.push(call)
  }
}

export type Area = (api: Api) => void

export const lacksRight = () => refuse('您没有权限进行此操作，请联系管理员')

/** For calls whose right depends on their input: refuses a user who holds none of these. */
export function checkRight({ may }: Call, ...rights: Right[]): void {
  if (!rights.some(may)) throw lacksRight()
}

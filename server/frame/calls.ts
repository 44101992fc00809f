import { holds, menuFor } from '../model/organisation'
import { lacksRight, type Api, type Call, type DeclaredCall, type Needs, type OpenCall } from './api'
import type { Database } from './database'
import type { FileStore } from './files'
import type { Proofs } from './proofs'
import { readFields, type RawInput } from './reader'
import { refuse } from './refusal'
import { actOnce } from './repeats'
import { whoHolds } from './sign-in'
import type { Clock } from './time'

/** What the calls of one server work with. */
export interface Services {
  api: Api
  db: Database
  clock: Clock
  proofs: Proofs
  files: FileStore
}

interface Caller {
  token: string
  /** Where the server was reached; the addresses of files begin with it. */
  origin: string
  /** Names a write, so that it can be sent again. */
  writeKey?: string
}

/** The code by which the app knows that nobody is signed in. */
const NOT_SIGNED_IN = 100

function isGranted(needs: Needs, { user, company, member, may }: Omit<Call, keyof OpenCall>): boolean {
  if (needs === 'any member') return true
  if (needs === 'admin') return member.role > 0
  if (needs === 'owner') return company.user_id === user.id
  return typeof needs === 'string' ? may(needs) : needs.some(may)
}

/** Who holds the token; refuses when he may not make the call. */
export function admit(db: Database, { needs }: DeclaredCall, token: string) {
  if (needs === 'no sign-in') return undefined
  const holder = whoHolds(db, token)
  if (!holder) throw refuse('登录已过期，请重新登录', NOT_SIGNED_IN)
  let menu: ReturnType<typeof menuFor> | undefined
  const may: Call['may'] = right => holds((menu ??= menuFor(db, holder.member)), right)
  const admitted = { ...holder, token, may }
  if (isGranted(needs, admitted)) return admitted
  throw needs === 'owner' ? refuse('只有企业所有人可以操作') : lacksRight()
}

/** Checks the caller, reads the input and runs the handler, all in one transaction. */
export function perform(services: Services, declared: DeclaredCall, raw: RawInput, caller: Caller): unknown {
  const { api, db, clock, proofs, files } = services
  const now = clock.now()
  const open: OpenCall = {
    db,
    now,
    proofs,
    link: path => (path ? `${caller.origin}/${path}` : ''),
    store: files.keep,
    setUpCompany: company => api.setUp({ db, now, company }),
  }
  return db.write(() => {
    const admitted = admit(db, declared, caller.token)
    const act = () => declared.run(readFields(declared.fields, raw), { ...open, ...admitted } as Call)
    return actOnce(db, admitted?.user.id ?? 0, caller.writeKey, raw, act)
  })
}

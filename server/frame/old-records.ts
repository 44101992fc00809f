import type { PageData } from '../../src/store/records/common'
import { own, refuse, type Api, type Call, type OldNeeds as Needs } from './api'
import type { Collection, Database, Row } from './database'
import { mapPage, matches, paged } from './pages'
import { given, num, text, type Params } from './params'

type Simple = Row & { company_id: number; name: string }
type Fields<T> = Omit<T, 'id' | 'company_id'>

/** A kind of simple records: what sets it apart from the others. */
export interface Family<T extends Simple> {
  rows: (db: Database) => Collection<T>
  /** How the user calls them, as in "请输入标签名称". */
  title: string
  /** What a call set; fields that weren't sent are left out. Names are read for all families. */
  read?: (params: Params, call: Call) => Partial<Fields<T>>
  /** A new record before what was sent is put in. */
  blank: (call: Call) => Omit<Fields<T>, 'name'>
  /** Who may change them. */
  needs: Needs
  /** What the calls are called below the family's path; nothing for those that it lacks or does itself. */
  calls?: { list?: string; read?: string; save?: string; remove?: string }
  /** Lists answer with all rows at once, not with a page of them. */
  whole?: true
  show?: (row: T, call: Call) => unknown
  /** Where a name may occur only once: the others that it is compared with; by default the company's. */
  rivals?: (row: T, other: T) => boolean
  /** Refuses what can't be saved. */
  check?: (row: T, call: Call) => void
  saved?: (row: T, params: Params, call: Call) => void
  /** Refuses to delete what is still needed, or takes along what goes with it. */
  removing?: (row: T, call: Call) => void
}

const usual = { list: 'getList', read: 'detail', save: 'addOrUpdate', remove: 'delete' }

/** Declares the list, the details, the save and the removal of a family of simple records. */
export function records<T extends Simple>(api: Api, path: string, family: Family<T>): void {
  const { rows, title, needs, show = row => row, rivals = () => true } = family
  const { list, read, save, remove } = family.calls ?? usual
  const find = (id: unknown, { db, company }: Call) =>
    own(rows(db), num(id), company, `${title}不存在或已删除`)

  if (list)
    api.get(`${path}/${list}`, (params, call): unknown[] | PageData<unknown> => {
      const search = params.search_val ?? params.name
      const found = rows(call.db).list({ company_id: call.company.id } as object, row =>
        matches(search, row.name),
      )
      return family.whole
        ? found.map(row => show(row, call))
        : mapPage(paged(found, params), row => show(row, call))
    })

  if (read) api.get(`${path}/${read}`, ({ id }, call) => show(find(id, call), call))

  if (save)
    api.post(`${path}/${save}`, needs, (params, call) => {
      const known = params.id ? find(params.id, call) : undefined
      const name = params.name === undefined && known ? known.name : text(params.name)
      if (!name) throw refuse(`请输入${title}名称`)
      const row = {
        ...(known ?? { id: 0, company_id: call.company.id, ...family.blank(call) }),
        ...given(family.read?.(params, call) ?? {}),
        name,
      } as T
      const taken = rows(call.db).list(
        { company_id: call.company.id, name } as object,
        other => other.id !== row.id && rivals(row, other),
      )
      if (taken.length) throw refuse(`${title}名称已存在`)
      family.check?.(row, call)
      const { id, ...fields } = row
      const saved = known ? row : rows(call.db).insert(fields)
      if (known) rows(call.db).update(id, fields)
      family.saved?.(saved, params, call)
      return show(saved, call)
    })

  if (remove)
    api.post(`${path}/${remove}`, needs, ({ id }, call) => {
      const row = find(id, call)
      family.removing?.(row, call)
      rows(call.db).remove(row.id)
    })
}

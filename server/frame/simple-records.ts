import { own, refuse, type Api, type Call, type Needs } from './api'
import { definedFields, type Database, type Match, type Row, type Table } from './database'
import { mapPage, matches, paged, paging } from './pages'
import * as read from './read'
import type { Fields, Input, Reader } from './reader'

type Simple = Row & { company_id: number; name: string }
type Content<T> = Omit<T, 'id' | 'company_id'>

/** A kind of simple records: what sets it apart from the others. */
interface Family<T extends Simple, Extras, Filters> {
  rows: (db: Database) => Table<T>
  /** What the user calls them, as in "请输入标签名称". */
  title: string
  /** Who may see them, and who may change them. */
  needs: { view: Needs; change: Needs }
  /** The paths of the calls; nothing for those that the family lacks or does itself. */
  calls: { list?: string; detail?: string; save?: string; remove?: string }
  /** What a reply carries of a row. */
  show?: (row: T, call: Call) => unknown

  /** What a list takes besides its page and its search. */
  filters?: Filters
  isListed?: (row: T, filters: Input<Filters>, call: Call) => boolean
  /** The order of a list; by default the oldest stands first. */
  compare?: (a: T, b: T) => number
  /** Lists answer with all rows at once, not with a page of them. */
  unpaged?: true

  /** 30 by default. */
  maxNameLength?: number
  /** What a save stores under the same name, besides `name`; one that is `ifSent` keeps its value when it isn't. */
  fields?: { [K in keyof Content<T>]?: Reader<T[K] | undefined> }
  /** What else a save takes, for `blank`, `derive` and `afterSave`. */
  extras?: Extras
  /** A new record before what was sent is put in. */
  blank: (call: Call, extras: Input<Extras>) => Omit<Content<T>, 'name'>
  /** Stored fields that follow from the extras or from the row, whose `id` is 0 while it is new. */
  derive?: (row: T, extras: Input<Extras>, call: Call) => Partial<Content<T>>
  /** Whether two rows may not have the same name; by default no two of a company may. */
  mustDiffer?: (row: T, other: T) => boolean
  /** Refuses what can't be saved. */
  check?: (row: T, call: Call) => void
  afterSave?: (row: T, extras: Input<Extras>, call: Call) => void
  /** Refuses to delete what is still needed, or takes along what goes with it. */
  beforeRemove?: (row: T, call: Call) => void
}

type NoFields = Record<never, never>

/** Declares the list, the details, the save and the removal of a family of simple records. */
export function simpleRecords<
  T extends Simple,
  Extras extends Fields = NoFields,
  Filters extends Fields = NoFields,
>(api: Api, family: Family<T, Extras, Filters>): void {
  const {
    rows,
    title,
    needs,
    calls,
    show = row => row,
    isListed = () => true,
    mustDiffer = () => true,
  } = family
  const find = (id: number, { db, company }: Call) => own(rows(db), id, company, `${title}不存在或已删除`)
  const ofCompany = ({ db, company }: Call) => rows(db).list({ company_id: company.id } as Match<T>)

  const listFields = {
    ...paging,
    search_val: read.text(100),
    name: read.text(100),
    ...(family.filters as object),
  }
  if (calls.list)
    api.get(calls.list, needs.view, listFields, (input, call) => {
      const found = ofCompany(call).filter(
        row =>
          matches(input.search_val || input.name, row.name) && isListed(row, input as Input<Filters>, call),
      )
      if (family.compare) found.sort(family.compare)
      const shown = (row: T) => show(row, call)
      return family.unpaged ? found.map(shown) : mapPage(paged(found, input), shown)
    })

  if (calls.detail)
    api.get(calls.detail, needs.view, { id: read.id() }, ({ id }, call) => show(find(id, call), call))

  const nameField = read.text(family.maxNameLength ?? 30).called(`${title}名称`)
  const name = nameField.required(`请输入${title}名称`)
  const storedFields: Fields = { name, ...(family.fields as Fields) }
  const saveFields = { ...(family.extras as object), ...(storedFields as object), id: read.id().optional() }
  if (calls.save)
    api.post(calls.save, needs.change, saveFields, (input, call) => {
      const extras = input as Input<Extras>
      const changes = Object.fromEntries(Object.entries(input).filter(([field]) => field in storedFields))
      const before = input.id
        ? find(input.id, call)
        : { id: 0, company_id: call.company.id, ...family.blank(call, extras) }
      const changed = { ...before, ...changes } as T
      const row: T = { ...changed, ...definedFields(family.derive?.(changed, extras, call) ?? {}) }
      if (
        ofCompany(call).some(
          other => other.name === row.name && other.id !== row.id && mustDiffer(row, other),
        )
      )
        throw refuse(`${title}名称已存在`)
      family.check?.(row, call)
      const { id, ...content } = row
      if (id) rows(call.db).update(id, content)
      const saved = id ? row : rows(call.db).insert(content)
      family.afterSave?.(saved, extras, call)
      return show(saved, call)
    })

  if (calls.remove)
    api.post(calls.remove, needs.change, { id: read.id() }, ({ id }, call) => {
      const row = find(id, call)
      family.beforeRemove?.(row, call)
      rows(call.db).remove(row.id)
    })
}

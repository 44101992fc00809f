import Sqlite from 'libsql'

export interface Row {
  id: number
}

type Value = string | number | boolean | null
/** A value, one of some ids, or anything between two texts such as days, both included. */
type Wanted = Value | { among: readonly number[] } | { between: readonly [string, string] }
export type Match<T> = { [K in keyof T]?: Wanted }
type Bound = string | number | null

const bound = (value: Value): Bound => (typeof value === 'boolean' ? Number(value) : value)

/** The fields that have a value. */
export const definedFields = <T extends object>(fields: T): { [K in keyof T]?: Exclude<T[K], undefined> } =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as never

const plain = /^\w+$/
const utf8 = new TextDecoder()

function pathOf(field: string): string {
  if (!plain.test(field)) throw new Error(`no name for a field: ${field}`)
  return `'$.${field}'`
}

const column = (field: string) => (field === 'id' ? 'id' : `json_extract(doc, ${pathOf(field)})`)

function testOf([field, wanted]: [string, Wanted]): [sql: string, ...values: Bound[]] {
  if (wanted === null || typeof wanted !== 'object') return [`${column(field)} IS ?`, bound(wanted)]
  if ('between' in wanted) return [`${column(field)} BETWEEN ? AND ?`, ...wanted.between]
  return [`${column(field)} IN (SELECT value FROM json_each(?))`, JSON.stringify(wanted.among)]
}

/** The rows of one kind, each kept as a JSON document. The id of a deleted row is never used again. */
export class Table<T extends Row> {
  constructor(
    private readonly sql: Sqlite.Database,
    private readonly name: string,
  ) {
    if (!plain.test(name)) throw new Error(`no name for a table: ${name}`)
    sql.exec(
      `CREATE TABLE IF NOT EXISTS "${name}" (id INTEGER PRIMARY KEY AUTOINCREMENT, doc TEXT NOT NULL);
       CREATE INDEX IF NOT EXISTS "${name}_company" ON "${name}" (json_extract(doc, '$.company_id'))`,
    )
  }

  private readonly statements = new Map<string, Sqlite.Statement<unknown[]>>()

  private run(sql: string) {
    let statement = this.statements.get(sql)
    if (!statement) this.statements.set(sql, (statement = this.sql.prepare(sql)))
    return statement
  }

  private query(columns: string, match: Match<T>, end = ''): unknown[] {
    const tests = (Object.entries(definedFields(match)) as [string, Wanted][]).map(testOf)
    const where = tests.length ? ` WHERE ${tests.map(([sql]) => sql).join(' AND ')}` : ''
    const values = tests.flatMap(([, ...values]) => values)
    return this.run(`SELECT ${columns} FROM "${this.name}"${where} ${end}`).all(values)
  }

  private select(match: Match<T>, end?: string): T[] {
    // The driver hands bytes over several times faster than texts.
    const found = this.query('id, CAST(doc AS BLOB) AS doc', match, end)
    return (found as { id: number; doc: ArrayBuffer }[]).map(({ id, doc }) =>
      Object.assign(JSON.parse(utf8.decode(doc)) as T, { id }),
    )
  }

  private readonly indexes = new Set<string>()

  /** Keeps an index on these fields, for kinds of which a company has very many rows. */
  indexed(...fields: (keyof T & string)[]): this {
    const index = [this.name, ...fields].join('_')
    if (!this.indexes.has(index))
      this.sql.exec(`CREATE INDEX IF NOT EXISTS "${index}" ON "${this.name}" (${fields.map(column).join()})`)
    this.indexes.add(index)
    return this
  }

  /** For each value of the fields `by`, in rising order: how many rows match, and the sums of their `summed`. */
  totals<By extends keyof T & string, Summed extends keyof T & string>(
    match: Match<T>,
    by: readonly By[],
    summed: readonly Summed[],
  ): (Pick<T, By> & Record<Summed | 'count', number>)[] {
    const columns = [
      ...by.map(field => `${column(field)} AS "${field}"`),
      ...summed.map(field => `sum(${column(field)}) AS "${field}"`),
      'count(*) AS count',
    ]
    const groups = by.map(column).join()
    return this.query(columns.join(), match, `GROUP BY ${groups} ORDER BY ${groups}`) as never
  }

  /** The rows whose fields have these values, the oldest first; a field without a value isn't tested. */
  list(match: Match<T> = {}, test: (row: T) => boolean = () => true): T[] {
    // Sorted here, because SQLite would move all documents for it.
    return this.select(match)
      .sort((a, b) => a.id - b.id)
      .filter(test)
  }

  /** Only some fields of the matching rows, in any order: for counting thousands, which `list` is too slow for. */
  pick<K extends keyof T & string>(match: Match<T>, ...fields: K[]): Pick<T, K>[] {
    // One extraction of several paths is much faster than several of one. The id, which no document holds, comes apart.
    const paths = ['id', ...fields].map(pathOf).join()
    const columns = `json_group_array(id) AS ids, json_group_array(json_extract(doc, ${paths})) AS picked`
    const [found] = this.query(columns, match) as { ids: string; picked: string }[]
    const ids = JSON.parse(found!.ids) as number[]
    return (JSON.parse(found!.picked) as unknown[][]).map(([, ...values], place) => {
      const row: Record<string, unknown> = {}
      for (const [number, field] of fields.entries())
        row[field] = field === 'id' ? ids[place] : values[number]
      return row as Pick<T, K>
    })
  }

  /** The oldest row whose fields have these values; a field without a value matches no row. */
  find(match: Match<T>): T | undefined {
    if (Object.values(match).includes(undefined)) return undefined
    // Without the plus, SQLite would rather walk all of a company's rows in their order than use a narrower index.
    return this.select(match, `ORDER BY ${this.indexes.size ? '+id' : 'id'} LIMIT 1`)[0]
  }

  get(id: number | undefined): T | undefined {
    return this.find({ id } as Match<T>)
  }

  insert({ id, ...row }: Omit<T, 'id'> & { id?: number }): T {
    const { lastInsertRowid } = this.run(`INSERT INTO "${this.name}" (id, doc) VALUES (?, ?)`).run(
      id ?? null,
      JSON.stringify(row),
    )
    return { id: Number(lastInsertRowid), ...row } as unknown as T
  }

  /** Changes the fields that have a value; the others stay as they are. */
  update(id: number, changes: Partial<Omit<T, 'id'>>): void {
    const row = this.get(id)
    if (!row) throw new Error(`${this.name} has no row ${id}`)
    const doc = { ...row, ...definedFields(changes), id: undefined }
    this.run(`UPDATE "${this.name}" SET doc = ? WHERE id = ?`).run(JSON.stringify(doc), id)
  }

  /** No row that is inserted without an id will get this one, nor a lower one. */
  reserveId(id: number): void {
    if (!this.get(id)) this.remove(this.insert({ id } as T).id)
  }

  remove(id: number): void {
    this.run(`DELETE FROM "${this.name}" WHERE id = ?`).run(id)
  }
}

export class Database {
  private readonly sql: Sqlite.Database
  private readonly tables = new Map<string, Table<Row>>()

  /** Opens the file, or keeps everything in memory for ":memory:". */
  constructor(file: string) {
    this.sql = new Sqlite(file)
    this.sql.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA busy_timeout = 3000')
  }

  table<T extends Row>(name: string): Table<T> {
    let table = this.tables.get(name)
    if (!table) this.tables.set(name, (table = new Table<Row>(this.sql, name)))
    return table as unknown as Table<T>
  }

  /** Whether every page of the file can be read. */
  isWhole(): boolean {
    const [first] = this.sql.prepare('PRAGMA quick_check(1)').all() as { quick_check: string }[]
    return first?.quick_check === 'ok'
  }

  /** The names of the tables that exist. */
  names(): string[] {
    const tables = this.sql.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all()
    return (tables as { name: string }[]).map(({ name }) => name).filter(name => !name.startsWith('sqlite_'))
  }

  /** All that the function writes is kept, or nothing of it when it fails. One write may hold others. */
  write<R>(work: () => R): R {
    const isInner = this.sql.inTransaction
    const knownTables = this.tables.size
    this.sql.exec(isInner ? 'SAVEPOINT inner_write' : 'BEGIN IMMEDIATE')
    try {
      const result = work()
      if (result instanceof Promise) throw new Error('a write must be finished when its function returns')
      this.sql.exec(isInner ? 'RELEASE inner_write' : 'COMMIT')
      return result
    } catch (error) {
      // A failure may have ended the transaction already.
      if (this.sql.inTransaction)
        this.sql.exec(isInner ? 'ROLLBACK TO inner_write; RELEASE inner_write' : 'ROLLBACK')
      // A table that was new in it is gone again.
      for (const name of [...this.tables.keys()].slice(knownTables)) this.tables.delete(name)
      throw error
    }
  }

  close(): void {
    this.sql.close()
  }
}

import type { Row, Table } from '../frame/database'

/** Inserts a record under a number such as HT202603150208: its kind, its day and its id. */
export function insertNumbered<T extends Row & { number: string; created_at: string }>(
  rows: Table<T>,
  prefix: string,
  fields: Omit<T, 'id' | 'number'> & { id?: number },
): T {
  const row = rows.insert({ ...fields, number: '' } as Omit<T, 'id'>)
  const number = prefix + row.created_at.slice(0, 10).replaceAll('-', '') + String(row.id).padStart(4, '0')
  rows.update(row.id, { number } as Partial<T>)
  return { ...row, number }
}

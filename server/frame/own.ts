import type { Row, Table } from './database'
import { refuse } from './refusal'

/** The row with this id, if it belongs to the company; else the call is refused. */
export function own<T extends Row & { company_id: number }>(
  rows: Table<T>,
  id: number | undefined,
  company: Row,
  message = '记录不存在或已删除',
): T {
  const row = rows.get(id)
  if (!row || row.company_id !== company.id) throw refuse(message)
  return row
}

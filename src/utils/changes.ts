type Fields = Record<string, unknown>

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const isRows = (value: unknown): value is Fields[] =>
  Array.isArray(value) && value.some(row => typeof row === 'object' && row !== null && 'id' in row)

/**
 * What a save has to send: the fields that differ from what the server held `before`, and of a list of records each
 * with its id and its own changes. What is sent is forgotten in `before`, so it goes along with the next save too: it
 * may have arrived although the answer was lost.
 */
export function takeChanges<T extends object>(fields: T, before: object): Partial<T> {
  const known = before as Fields
  const changes: Fields = {}
  for (const [name, value] of Object.entries(fields)) {
    const stored = known[name]
    if (isSame(value, stored)) continue
    if (Array.isArray(value) && isRows(stored))
      changes[name] = value.map((row: Fields) => changesOfRow(row, stored))
    else {
      changes[name] = value
      delete known[name]
    }
  }
  return changes as Partial<T>
}

const changesOfRow = (row: Fields, stored: Fields[]) => ({
  id: row.id,
  ...takeChanges(row, stored.find(({ id }) => id === row.id) ?? {}),
})

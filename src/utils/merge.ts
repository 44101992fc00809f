type Fields = Record<string, unknown>

export const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
const isList = (value: unknown): value is unknown[] => Array.isArray(value)
/** What a product has in its attributes goes by the ids of those. */
const idOf = (row: Fields) => row.id ?? row.attribute_option_id ?? row.attribute_id
const hasRecords = (rows: unknown[]) => rows.some(row => isFields(row) && ('id' in row || idOf(row)))

/**
 * Lays what the user has changed since a record was `loaded` over what the server holds `now`, in lists of records by
 * their ids. The change is forgotten in `loaded`, so that it counts as one the next time too: a save whose reply was
 * lost may have arrived.
 */
export function layOver<T extends object>(form: T, loaded: object, now: object): T {
  const known = loaded as Fields
  const merged = { ...now } as Fields
  for (const [name, value] of Object.entries(form)) {
    const before = known[name]
    const present = merged[name]
    if (isSame(value, before)) continue
    if (isFields(value) && isFields(before) && isFields(present))
      merged[name] = layOver(value, before, present)
    else if (
      isList(value) &&
      isList(before) &&
      isList(present) &&
      hasRecords([...value, ...before, ...present])
    )
      merged[name] = layRowsOver(value as Fields[], before as Fields[], present as Fields[])
    else {
      merged[name] = value
      delete known[name]
    }
  }
  return merged as T
}

/** Under this id, the loaded rows keep the ids that there were when new ones were first sent. */
const FIRST_TRY = -1

function layRowsOver(rows: Fields[], loaded: Fields[], now: Fields[]): Fields[] {
  const rowIn = (list: Fields[], sought: Fields) => list.find(row => idOf(row) === idOf(sought))
  const merged = rows.flatMap<Fields>(row => {
    if (!idOf(row)) return row
    const before = rowIn(loaded, row)
    const present = rowIn(now, row)
    if (before && present) return layOver(row, before, present)
    // What somebody else has removed meanwhile stays away, unless it was edited here.
    return before && isSame(row, before) ? [] : row
  })
  const hasNew = !rows.every(idOf)
  // Beside new rows of the user's own, one that has come since their first try may be his from a save whose reply was lost.
  const firstTry = hasNew && loaded.find(row => row.id === FIRST_TRY)
  const idsOfOthers = (firstTry && (firstTry.ids as unknown[])) || now.map(idOf)
  for (const [place, row] of now.entries())
    if (!rowIn(loaded, row) && !rowIn(rows, row) && idsOfOthers.includes(idOf(row)))
      merged.splice(place, 0, row)

  // From now on, rows that came or went here differ from what was loaded, whatever becomes of them.
  const isKept = (row: Fields) => rowIn(rows, row) && rowIn(loaded, row)
  const moved = [...rows, ...loaded]
    .filter(row => idOf(row) && !isKept(row))
    .map(row => ({ id: idOf(row), isMoved: true }))
  const tried = hasNew ? [{ id: FIRST_TRY, ids: idsOfOthers }] : []
  loaded.splice(0, Infinity, ...tried, ...loaded.filter(isKept), ...moved)
  return merged
}

/** Sorts rows by an id of theirs once, and answers with the way to look up those of one id. */
export function groupedBy<T>(rows: readonly T[], idOf: (row: T) => number): (id: number) => T[] {
  const groups = new Map<number, T[]>()
  for (const row of rows) {
    const group = groups.get(idOf(row))
    if (group) group.push(row)
    else groups.set(idOf(row), [row])
  }
  return id => groups.get(id) ?? []
}

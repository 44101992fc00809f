/** A person to choose, or a company where companies are chosen. */
export interface Person {
  id: number
  name: string
  picture_url?: string
  /** On a recent choice, the text that tells where it comes from. */
  type?: string | number
}

/** A department or region that is opened to see who belongs to it. */
export interface OrgNode {
  id: number
  name: string
  count?: number
  children?: OrgNode[] | null
}

/** Where a recent choice comes from, as its row tells. */
export const originOf = (person?: Person) => (typeof person?.type === 'string' ? person.type : '')

/** The nodes from the top one down to that of the id. */
export function pathTo<N extends OrgNode>(id: number | undefined, nodes: readonly N[]): N[] {
  for (const node of nodes) {
    if (node.id === id) return [node]
    const below = pathTo(id, (node.children ?? []) as N[])
    if (below.length) return [node, ...below]
  }
  return []
}

/** Those chosen before and not taken out since, then the newly chosen of the rows on screen; each once. */
export function chosenPeople<P extends Person>(
  ids: Set<number>,
  before: readonly P[],
  rows: readonly P[],
): P[] {
  const onScreen = new Set(rows.map(row => row.id))
  const people = new Map<number, P>()
  for (const person of [...before, ...rows])
    if ((ids.has(person.id) || !onScreen.has(person.id)) && !people.has(person.id))
      people.set(person.id, person)
  return [...people.values()]
}

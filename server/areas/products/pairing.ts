/**
 * Finds for each sent row the stored one that it stands for, if any. Each rule is tried on all rows that are still
 * open before the next one is, and no stored row is given twice.
 */
export function pairUp<Sent, Stored>(
  sent: readonly Sent[],
  stored: readonly Stored[],
  rules: ((row: Sent, candidate: Stored) => boolean)[],
): (Stored | undefined)[] {
  const free = new Set(stored)
  const partners = sent.map((): Stored | undefined => undefined)
  for (const isSame of rules)
    for (const [place, row] of sent.entries()) {
      if (partners[place]) continue
      const partner = [...free].find(candidate => isSame(row, candidate))
      if (partner) free.delete(partner)
      partners[place] = partner
    }
  return partners
}

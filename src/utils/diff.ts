/** A part of two compared texts: in both of them when it is neither added nor removed. */
interface DiffPart {
  value: string
  added?: true
  removed?: true
}

interface Diff {
  /** What became of the last part that differs, and its text; both empty for equal texts. */
  type: 'added' | 'removed' | ''
  value: string
  diff: DiffPart[]
  /** All parts in a row, with the added ones replaced where the caller has something in their place. */
  replaceStr: string
}

/** Compares two texts character by character, by the fewest characters added and removed. */
export function diffChars(before: string, after: string, replacements: Record<string, string> = {}): Diff {
  const diff = differences([...before], [...after])
  const last = diff.findLast(part => part.added || part.removed)
  return {
    type: last?.added ? 'added' : last?.removed ? 'removed' : '',
    value: last?.value ?? '',
    diff,
    replaceStr: diff
      .map(
        part =>
          (part.added && Object.hasOwn(replacements, part.value) && replacements[part.value]) || part.value,
      )
      .join(''),
  }
}

function differences(before: string[], after: string[]): DiffPart[] {
  // Who types changes one place: what is equal around it needs no comparing.
  let start = 0
  while (start < before.length && start < after.length && before[start] === after[start]) start++
  let end = 0
  while (
    end < before.length - start &&
    end < after.length - start &&
    before[before.length - 1 - end] === after[after.length - 1 - end]
  )
    end++
  const removed = before.slice(start, before.length - end)
  const added = after.slice(start, after.length - end)

  const parts: DiffPart[] = []
  const add = (value: string, mark: Omit<DiffPart, 'value'> = {}) => {
    const last = parts[parts.length - 1]
    if (!value) return
    if (last && last.added === mark.added && last.removed === mark.removed) last.value += value
    else parts.push({ value, ...mark })
  }
  add(before.slice(0, start).join(''))
  const common = commonLengths(removed, added)
  let i = 0
  let j = 0
  while (i < removed.length || j < added.length) {
    if (i < removed.length && j < added.length && removed[i] === added[j]) {
      add(removed[i]!)
      i++
      j++
    } else if (i < removed.length && (j === added.length || common[i + 1]![j]! >= common[i]![j + 1]!))
      add(removed[i++]!, { removed: true })
    else add(added[j++]!, { added: true })
  }
  add(before.slice(before.length - end).join(''))
  return parts
}

/** How many characters the ends of both texts have in common, from each pair of places on. */
function commonLengths(left: string[], right: string[]): Uint16Array[] {
  const lengths = Array.from({ length: left.length + 1 }, () => new Uint16Array(right.length + 1))
  for (let i = left.length - 1; i >= 0; i--)
    for (let j = right.length - 1; j >= 0; j--)
      lengths[i]![j] =
        left[i] === right[j]
          ? lengths[i + 1]![j + 1]! + 1
          : Math.max(lengths[i + 1]![j]!, lengths[i]![j + 1]!)
  return lengths
}

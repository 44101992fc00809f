const byPinyin = new Intl.Collator('zh-u-co-pinyin')

// The first character of each letter in the order of pinyin; no syllable begins with I, U or V.
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
const firsts = [...'吖丷嚓咑妸发旮哈丌咔垃呣拏喔妑七呥仨他屲夕丫帀']

/** Surnames that are read otherwise than the common word. */
const surnames: Record<string, string> = {
  曾: 'Z',
  单: 'S',
  解: 'X',
  仇: 'Q',
  区: 'O',
  查: 'Z',
  翟: 'Z',
  乐: 'Y',
}

/** The letter under which a name is listed, "#" for none. */
export function initialOf(name: string): string {
  const [first = ''] = name
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!/\p{Script=Han}/u.test(first)) return '#'
  return surnames[first] ?? letters[firsts.findLastIndex(start => byPinyin.compare(start, first) <= 0)] ?? '#'
}

/** The order of a list with letters: a surname stands under its own letter, not under the common word's. */
export const compareNames = (a: string, b: string): number =>
  initialOf(a).localeCompare(initialOf(b)) || byPinyin.compare(a, b)

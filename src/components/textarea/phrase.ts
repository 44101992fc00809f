export const LIMIT = 200

/** A text may start with a phrase. */
export const phraseOf = (name: string): string => `#${name} `

/** The text after an edit by the user. Whoever edits into the phrase takes it out, and only the phrase. */
export function edited(text: string, prefix: string): { text: string; prefix: string } {
  if (text.startsWith(prefix)) return { text: text.slice(0, prefix.length + LIMIT), prefix }
  const bare = prefix.trimEnd()
  const rest = text.startsWith(bare) ? text.slice(bare.length) : text.replace(prefix, '')
  // A "#" of the user's own, as in "3#楼 502", is text.
  const isLeftOver = (word: string) => [...word].every(sign => prefix.includes(sign))
  const kept = rest.replace(/^#\S*\s/, word => (isLeftOver(word) ? '' : word))
  return { text: kept.slice(0, LIMIT), prefix: '' }
}

/** Position of the tag that the text starts with, -1 for none. */
export const markedTag = (text: string, tags: readonly { name: string }[]): number =>
  tags.map(({ name }) => text.startsWith(phraseOf(name))).lastIndexOf(true)

/** What the user has written after the phrase; `name` is that of the chosen one, if any. */
export const withoutPhrase = (text: string, name?: string): string =>
  name && text.startsWith(phraseOf(name)) ? text.slice(phraseOf(name).length) : text

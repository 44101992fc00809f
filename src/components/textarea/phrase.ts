/** A text may start with a phrase, written "#" + its name + " ". */
const phrase = /^#(\S+)\s/
export const LIMIT = 200

export const phraseOf = (name: string): string => `#${name} `

/** The text after an edit by the user. Whoever edits into the phrase takes it out, and only the phrase. */
export function edited(text: string, prefix: string): { text: string; prefix: string } {
  if (text.startsWith(prefix)) return { text: text.slice(0, prefix.length + LIMIT), prefix }
  const bare = prefix.trimEnd()
  const rest = text.startsWith(bare) ? text.slice(bare.length) : text.replace(/#\S+\s/, '')
  return { text: rest.slice(0, LIMIT), prefix: '' }
}

/** Puts a phrase in front of the text, in place of the one that is there. */
export const withPhrase = (text: string, prefix: string): string => prefix + text.replace(phrase, '')

/** Position of the tag that the text starts with, -1 for none. */
export function markedTag(text: string, tags: readonly { name: string }[]): number {
  const name = phrase.exec(text)?.[1]
  return tags.map(tag => tag.name).lastIndexOf(name ?? '')
}

/** What the user has written after the phrase; `name` is that of the chosen one, which may hold blanks. */
export function withoutPhrase(text: string, name = ''): string {
  const chosen = phraseOf(name)
  return name && text.startsWith(chosen) ? text.slice(chosen.length) : text.replace(phrase, '')
}

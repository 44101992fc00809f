/** The values as query text, as an export link carries them: nothing is escaped, false-like values are empty. */
export function getParamsStr(data: object): string {
  return Object.entries(data)
    .map(
      ([key, value]) => `${key}=${!value ? '' : typeof value === 'object' ? JSON.stringify(value) : value}`,
    )
    .join('&')
}

/** Whether a text is empty or made of blanks only. */
export const isNull = (text: string): boolean => /^ *$/.test(text)

/** Whether a text is a mobile number: eleven digits that begin with 1. */
export const isMobile = (text: string): boolean => /^1\d{10}$/.test(text)

/** Whether a name has nothing but Chinese characters, Latin letters, digits, "-" and "_". */
export const isPlainName = (name: string): boolean => /^[\u4e00-\u9fa5\w-]+$/.test(name)

const isChinese = (character: string) => character >= '\u4e00' && character <= '\u9fa5'

/** Cuts a text that is too wide; a Chinese character is two wide, any other one. */
export function maxTextOverflow(text: string, maximum: number): string {
  let width = 0
  let end = 0
  for (const character of text) {
    width += isChinese(character) ? 2 : character.length
    if (width > maximum) return `${text.slice(0, end)}...`
    end += character.length
  }
  return text
}

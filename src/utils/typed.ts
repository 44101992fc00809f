const digitsOf = (text: string) => text.normalize('NFKC').replace(/\D/g, '')

/** A number without what people write around its digits: separators, blanks, a currency. Any other text stays. */
function plainNumber(text: string): string {
  const plain = text.normalize('NFKC').replace(/[\s,¥元]/g, '')
  return Number.isNaN(Number(plain)) ? text : plain
}

/** What a field keeps of the text that is typed or pasted, by what it asks for. */
export const typedReaders = {
  /** Without the country's code, which numbers copied from the contacts may have. */
  mobile: (text: string) => digitsOf(text).replace(/^(00)?86(?=1\d{10}$)/, ''),
  /** Digits, such as a count or a code. A point stays until the field is left: without it, "2.5" would be 25. */
  number: (text: string) => /^\d+\.\d*$/.exec(plainNumber(text))?.[0] ?? digitsOf(text),
  decimal: plainNumber,
}

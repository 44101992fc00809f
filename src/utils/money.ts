// Money travels and is shown in yuan, and is counted in whole cents. The local server uses this file too, so it
// imports nothing.

/** Yuan, as the server sends them or as they were typed. */
export type Amount = number | string | null | undefined

/** Rounds half away from zero, as the number is written: 15 digits leave out the noise of binary fractions. */
const roundWhole = (value: number) =>
  Math.sign(value) * Math.round(Number(Math.abs(value).toPrecision(15))) || 0

/** The whole cents of an amount: 1.005 gives 101. What is no number, such as a field that holds only ".", gives 0. */
export function toCents(amount: Amount): number {
  const yuan = Number(amount)
  return Number.isFinite(yuan) ? roundWhole(yuan * 100) : 0
}

/** Cents as yuan with two decimals and no separators: 123450 gives "1234.50". */
export const fromCents = (cents: number): string => (roundWhole(cents) / 100).toFixed(2)

/** Digits with one point at most. */
export const isDecimal = (typed: Amount): boolean => /^(\d+\.?\d*|\.\d+)$/.test(String(typed ?? ''))

/** What a field shows once it is left: a number with two decimals, anything else as it was typed. */
export const twoDecimals = (typed: string): string => (isDecimal(typed) ? fromCents(toCents(typed)) : typed)

/** The sum of amounts in yuan, in cents. */
export const sumCents = (amounts: readonly Amount[]): number =>
  amounts.reduce<number>((sum, amount) => sum + toCents(amount), 0)

/** The sum of amounts in yuan, with two decimals. */
export const sumMoney = (amounts: readonly Amount[]): string => fromCents(sumCents(amounts))

/** Cents times a quantity or a rate, in whole cents. */
export const multiplyCents = (cents: number, factor: number): number => roundWhole(cents * factor)

/** Sets a comma before every three digits; the browser's own number formats take too long to come to life. */
export const groupDigits = (count: number | string): string =>
  String(count).replace(/^-?\d+/, digits => digits.replace(/\B(?=(\d{3})+$)/g, ','))

/** An amount with thousands separators and, unless left out, two decimals; "0" when there is none. */
export function filterMoney(amount: Amount, withDecimals = true): string {
  if (!amount) return '0'
  const cents = toCents(amount)
  return groupDigits(withDecimals ? fromCents(cents) : Math.trunc(cents / 100))
}

/** An amount with thousands separators and two decimals, always. */
export const filterMoneys = (amount: Amount): string => groupDigits(fromCents(toCents(amount)))

/** What a field for money keeps of the text that is typed: digits, and up to two decimals. */
export const typedAmount = (text: string): string =>
  /^\d{0,9}(\.\d{0,2})?/.exec(
    text
      .normalize('NFKC')
      .replace(/[^\d.]/g, '')
      .replace(/^\./, '0.'),
  )![0]

export const isDot = (value: unknown): boolean => String(value).includes('.')

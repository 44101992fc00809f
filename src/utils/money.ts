type Amount = number | string | null | undefined

/** Sets a comma before every three digits; the browser's own number formats take too long to come to life. */
export const groupDigits = (count: number | string): string =>
  String(count).replace(/^-?\d+/, digits => digits.replace(/\B(?=(\d{3})+$)/g, ','))

/** Rounds to cents as the amount is written: 1.005 gives 1.01. */
const toCents = (amount: number) => (Math.round(Number(`${amount}e2`)) / 100).toFixed(2)

/** An amount with thousands separators and, unless left out, two decimals; "0" when there is none. */
export function filterMoney(value: Amount, withDecimals = true): string {
  if (!value) return '0'
  const amount = Number(value)
  const text = groupDigits(toCents(Math.abs(amount)))
  const shown = withDecimals ? text : text.replace(/\.\d+$/, '')
  // What is rounded to nothing has no sign.
  return amount < 0 && /[1-9]/.test(shown) ? `-${shown}` : shown
}

/** An amount with thousands separators and two decimals, always. */
export const filterMoneys = (amount: Amount): string => (amount ? filterMoney(amount) : '0.00')

export const isDot = (value: unknown): boolean => String(value).includes('.')

const withCents = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })

type Amount = number | string | null | undefined

/** An amount with thousands separators and, unless left out, two decimals; "0" when there is none. */
export function filterMoney(value: Amount, withDecimals = true): string {
  if (!value) return '0'
  const text = withCents.format(Number(value))
  const shown = withDecimals ? text : text.replace(/\.\d+$/, '')
  // What is rounded to nothing has no sign.
  return /[1-9]/.test(shown) ? shown : shown.replace('-', '')
}

/** An amount with thousands separators and two decimals, always. */
export const filterMoneys = (amount: Amount): string => (amount ? filterMoney(amount) : '0.00')

export const isDot = (value: unknown): boolean => String(value).includes('.')

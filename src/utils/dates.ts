/** A date, ms, or the server's text for one. */
export type DateValue = Date | number | string | null | undefined

const serverText =
  /^(\d{4})[-/](\d{1,2})(?:[-/](\d{1,2})(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:\.\d+)?)?)?)?$/

/** Reads a value as a local date and time. Phones differ in which texts they read themselves. */
export function readDate(value: DateValue): Date {
  if (typeof value !== 'string') return new Date(value ?? NaN)
  const parts = serverText.exec(value.trim())
  if (parts) {
    const [year, month, day = 1, hour = 0, minute = 0, second = 0] = parts
      .slice(1)
      .map(part => (part === undefined ? undefined : Number(part)))
    return new Date(year!, month! - 1, day, hour, minute, second)
  }
  return new Date(/[-/]/.test(value) ? value : Number(value))
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0')

/** The minutes from midnight to "HH:mm"; 0 for the empty text. */
export const minuteOfDay = (time: string): number => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))

export const timeAtMinute = (minute: number): string =>
  `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`

/** What follows "周" or "星期", for a day as `getDay` numbers it. */
export const weekdayName = (weekday: number): string => '日一二三四五六'[weekday]!

export const weekFromMonday: readonly number[] = [1, 2, 3, 4, 5, 6, 0]

const tokens: Record<string, (date: Date) => string | number> = {
  yyyy: date => date.getFullYear(),
  yy: date => String(date.getFullYear()).slice(2),
  M: date => date.getMonth() + 1,
  MM: date => twoDigits(date.getMonth() + 1),
  d: date => date.getDate(),
  dd: date => twoDigits(date.getDate()),
  hh: date => twoDigits(date.getHours()),
  mm: date => twoDigits(date.getMinutes()),
  ss: date => twoDigits(date.getSeconds()),
}

/** A date by a pattern such as "yyyy-MM-dd hh:mm:ss"; "-" when there is none. */
export function formatDate(value: DateValue, format = 'yyyy-MM-dd hh:mm:ss'): string {
  if (value === '-' || value === '--') return value
  const date = value ? readDate(value) : undefined
  if (!date || Number.isNaN(date.getTime())) return '-'
  return format.replace(/([a-zA-Z])\1*/g, run => String(tokens[run]?.(date) ?? run))
}

/** A day as the server reads and writes it, "yyyy-MM-dd"; today unless one is given. */
export const dayText = (date: Date = new Date()): string => formatDate(date, 'yyyy-MM-dd')

const DAY = 24 * 60 * 60 * 1000

/** How soon a time comes: 1 within a day, 2 within the next days or already past, 0 later. */
export function intervalTime(time: DateValue): 0 | 1 | 2 {
  const days = Math.floor((readDate(time).getTime() - Date.now()) / DAY)
  if (days === 0) return 1
  return days < 6 ? 2 : 0
}

/** When a message came, the shorter the nearer: the time today, a weekday, a date. */
export function timeStamp(time: DateValue): string {
  if (!time) return ''
  const date = readDate(time)
  const now = new Date()
  if (date > now) return formatDate(date, 'hh:mm')
  if (date.getFullYear() !== now.getFullYear()) return formatDate(date, 'yyyy/MM/dd ')
  const days = now.getDate() - date.getDate()
  if (date.getMonth() !== now.getMonth() || days > 6) return formatDate(date, 'MM/dd ')
  if (days === 0) return formatDate(date, 'hh:mm')
  return days === 1 ? '昨天 ' : `星期${weekdayName(date.getDay())} `
}

/** The server's "yyyy-MM-dd hh:mm:ss" without the seconds, and without the year when it is this one. */
export const shortTime = (time = ''): string =>
  time.slice(Number(time.slice(0, 4)) === new Date().getFullYear() ? 5 : 0, 16)

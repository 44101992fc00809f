const two = (number: number) => String(number).padStart(2, '0')

export const day = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** A time as replies and records carry it. */
export const stamp = (date: Date): string =>
  `${day(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

const MINUTE = 60_000
export const minutes = (count: number): number => count * MINUTE

/** The same time some days later, or earlier for a negative number; with a time of day, at that time. */
export function daysFrom(date: Date, days: number, time?: string): Date {
  const result = new Date(date)
  result.setDate(result.getDate() + days)
  const [hours = 0, mins = 0] = time?.split(':').map(Number) ?? []
  if (time) result.setHours(hours, mins, 0, 0)
  return result
}

export class Clock {
  private ahead = 0

  now(): Date {
    return new Date(Date.now() + this.ahead)
  }

  /** The clock goes on from the given time. */
  set(time: Date | string): void {
    const wanted = new Date(time).getTime()
    if (Number.isNaN(wanted)) throw new Error(`no time: ${String(time)}`)
    this.ahead = wanted - Date.now()
  }

  reset(): void {
    this.ahead = 0
  }
}

/** A time as people say it: what is close by its distance, the rest by its date. */
export function spoken(time: string, now: Date): string {
  const date = new Date(time.replace(' ', 'T'))
  const ago = Math.floor((now.getTime() - date.getTime()) / MINUTE)
  const clock = time.slice(11, 16)
  if (ago < 1) return '刚刚'
  if (ago < 60) return `${ago}分钟前`
  if (day(date) === day(now)) return `今天 ${clock}`
  if (day(date) === day(daysFrom(now, -1))) return `昨天 ${clock}`
  return date.getFullYear() === now.getFullYear() ? time.slice(5, 16) : time.slice(0, 10)
}

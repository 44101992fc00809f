import { formatDate, twoDigits, weekdayName } from '@/utils/dates'

interface ReminderDay {
  label: string
  /** "yyyy-MM-dd" */
  date: string
  /** Midnight is the "24:00" of the day that it ends. */
  hours: string[]
}

const NEAR_DAYS = 30
const FAR_MONTHS = 12
const hours = Array.from({ length: 24 }, (_, index) => `${twoDigits(index + 1)}:00`)

const day = (date: Date, label: string): ReminderDay => ({
  label,
  date: formatDate(date, 'yyyy-MM-dd'),
  hours,
})

/** What is left of today, each of the next days, then the first of every month for a year. */
export function reminderDays(now: Date): ReminderDay[] {
  const [year, month] = [now.getFullYear(), now.getMonth()]
  const near = Array.from({ length: NEAR_DAYS - 1 }, (_, index) => {
    const date = new Date(year, month, now.getDate() + index + 1)
    const name = ['明天', '后天'][index] ?? `周${weekdayName(date.getDay())}`
    return day(date, `${formatDate(date, 'M月d日')} ${name}`)
  })
  const far = Array.from({ length: FAR_MONTHS }, (_, index) => {
    const date = new Date(year, month + index + 2, 1)
    return day(date, formatDate(date, 'yyyy年MM月dd日'))
  })
  return [{ ...day(now, '今天'), hours: hours.slice(now.getHours()) }, ...near, ...far]
}

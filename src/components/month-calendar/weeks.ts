import { dayText, readDate } from '@/utils/dates'

// All days here are written "yyyy-MM-dd".

export function addDays(day: string, count: number): string {
  const date = readDate(day)
  date.setDate(date.getDate() + count)
  return dayText(date)
}

/** The same day of another month, or its last one when it is shorter. */
export function addMonths(day: string, count: number): string {
  const date = readDate(day)
  const last = new Date(date.getFullYear(), date.getMonth() + count + 1, 0)
  last.setDate(Math.min(date.getDate(), last.getDate()))
  return dayText(last)
}

/** The seven days from Monday to Sunday among which a day lies. */
export function weekOf(day: string): string[] {
  const sinceMonday = (readDate(day).getDay() + 6) % 7
  return Array.from({ length: 7 }, (_, index) => addDays(day, index - sinceMonday))
}

/** The weeks that touch a day's month, each of them whole. */
export function weeksOfMonth(day: string): string[][] {
  const month = day.slice(0, 7)
  const weeks = [weekOf(`${month}-01`)]
  for (let monday = addDays(weeks[0]![0]!, 7); monday.startsWith(month); monday = addDays(monday, 7))
    weeks.push(weekOf(monday))
  return weeks
}

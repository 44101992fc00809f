import { formatDate } from './dates'

/** The day, or the first and the last day, of a named period. Weeks begin on Monday. */
export function setFilterDate(name: string, now = new Date()): string[] | undefined {
  const [year, month, today] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const day = (date: number, inMonth = month) => formatDate(new Date(year, inMonth, date), 'yyyy-MM-dd')
  const monday = today - ((now.getDay() + 6) % 7)
  switch (name) {
    case '今日':
    case '今天':
      return [day(today)]
    case '昨日':
    case '昨天':
      return [day(today - 1)]
    case '本周':
      return [day(monday), day(monday + 6)]
    case '上周':
      return [day(monday - 7), day(monday - 1)]
    case '本月':
      return [day(1), day(0, month + 1)]
    case '上月':
      return [day(1, month - 1), day(0)]
  }
}

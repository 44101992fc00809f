import { fullAddress } from '@/utils/request'

/** The link to a report file. It holds no token: `preview` sends that in the header. */
export function exportUrl(path: string, fields: Record<string, string | number>): string {
  const pairs = Object.entries(fields).map(
    ([name, value]) => `${name}=${encodeURIComponent(value).replaceAll('%2C', ',')}`,
  )
  return fullAddress(`${path}?${pairs.join('&')}`)
}

/** What the user has chosen on an export page. */
export interface ReportChoice {
  /** The place of the kind among those offered, from 0. */
  kindIndex: number
  /** Joined by commas; empty for all, and where no department is asked for. */
  departmentIds: string
  /** The first and the last day, joined by a comma. */
  period: string
}

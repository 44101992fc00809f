/** What a call was sent: numbers and lists may arrive as text, so they are taken out with these readers. */
export type Params = Record<string, unknown>

const isRecord = (value: unknown): value is Params => typeof value === 'object' && value !== null

/** The value as a number; 0 when there is none. */
export function num(value: unknown): number {
  const number = Number(Array.isArray(value) ? NaN : value)
  return Number.isFinite(number) ? number : 0
}

export function text(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}

/** Whether this can be a mobile number. */
export const isMobile = (phone: string): boolean => /^1\d{10}$/.test(phone)

/** A list that came as JSON, as JSON text, as text with commas, or under keys with an index. */
export function list(value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  if (typeof value === 'number') return [value]
  if (typeof value !== 'string' || !value.trim()) return isRecord(value) ? Object.values(value) : []
  if (value.trim().startsWith('[')) {
    try {
      return list(JSON.parse(value))
    } catch {
      return []
    }
  }
  return value.split(',')
}

export const ids = (value: unknown): number[] => [...new Set(list(value).map(num).filter(Boolean))]

/** For saves that leave out what they don't change: nothing when the field wasn't sent, else what the reader makes of it. */
export const sent = <T>(value: unknown, read: (value: unknown) => T): T | undefined =>
  value === undefined ? undefined : read(value)

/** The fields that have a value. */
export const given = <T extends object>(fields: T): { [K in keyof T]?: Exclude<T[K], undefined> } =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as never

import { usePage } from '@/platform/pages'
import { parseJson } from '@/utils/parse'

type Reader = (text: string) => unknown

type QueryOf<Shape> = {
  [Name in keyof Shape]: Shape[Name] extends (text: string) => infer Value ? Value | undefined : Shape[Name]
}

function readLike(fallback: unknown, text: string): unknown {
  if (typeof fallback === 'string') return text
  if (typeof fallback === 'boolean') return text !== 'false' && text !== '0'
  if (typeof fallback === 'number') return Number.isFinite(Number(text)) ? Number(text) : fallback
  const value = parseJson<unknown>(text, null)
  const fits = value && typeof value === 'object' && Array.isArray(value) === Array.isArray(fallback)
  return fits ? value : fallback
}

function read(wanted: unknown, text: string | undefined): unknown {
  if (typeof wanted !== 'function') return text ? readLike(wanted, text) : wanted
  const value = text ? (wanted as Reader)(text) : undefined
  return Number.isNaN(value) ? undefined : value
}

/**
 * The query by which the page was opened. Each name stands with the value that it has when it is missing, empty or
 * unreadable, and is read as that kind of value; with a function in its place it is then `undefined`.
 *
 *   const { id, listType, ids } = useQuery({ id: Number, listType: 1, ids: [] as number[] })
 */
export function useQuery<Shape extends Record<string, unknown>>(shape: Shape): QueryOf<Shape> {
  const query = usePage()?.query ?? {}
  const values = Object.entries(shape).map(([name, wanted]) => [name, read(wanted, query[name])])
  return Object.fromEntries(values) as QueryOf<Shape>
}

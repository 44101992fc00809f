export type Query = Record<string, string>

export interface PageAddress {
  path: string
  query: Query
}

export type QueryValue = string | number | boolean | null | undefined | object

/** The query text of some values: lists and records as JSON, every false-like value as the empty text. */
export function queryText(data: Record<string, QueryValue>): string {
  return Object.entries(data)
    .map(([key, value]) => {
      const text = !value ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(key)}=${encodeURIComponent(text)}`
    })
    .join('&')
}

export function withQuery(url: string, query: string): string {
  return query ? url + (url.includes('?') ? '&' : '?') + query : url
}

/** Reads an address like "/pages/a/b?id=12". Text that was never escaped is taken as it stands. */
export function parseAddress(url: string): PageAddress {
  const mark = url.indexOf('?')
  const path = mark < 0 ? url : url.slice(0, mark)
  const query: Query = {}
  for (const pair of mark < 0 ? [] : url.slice(mark + 1).split('&')) {
    if (!pair) continue
    const sign = pair.indexOf('=')
    const key = sign < 0 ? pair : pair.slice(0, sign)
    query[decode(key)] = sign < 0 ? '' : decode(pair.slice(sign + 1))
  }
  return { path: path.startsWith('/') ? path : `/${path}`, query }
}

export function addressText({ path, query }: PageAddress): string {
  return withQuery(path, queryText(query))
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Reads JSON that came from outside, such as a page's query; anything unreadable gives the fallback. */
export function parseJson<T>(text: string | undefined, fallback: T): T {
  try {
    return text ? (JSON.parse(text) as T) : fallback
  } catch {
    return fallback
  }
}

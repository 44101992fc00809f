/** The values as query text, as an export link carries them: nothing is escaped, false-like values are empty. */
export function getParamsStr(data: object): string {
  return Object.entries(data)
    .map(
      ([key, value]) => `${key}=${!value ? '' : typeof value === 'object' ? JSON.stringify(value) : value}`,
    )
    .join('&')
}

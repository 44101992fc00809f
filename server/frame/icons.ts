import { createRequire } from 'node:module'

interface IconSet {
  icons: Record<string, { body: string }>
}

let set: IconSet | undefined

/** The drawing of an icon on a ground of 256 by 256; the large set is read when the first one is needed. */
export function icon(name: string): string {
  set ??= createRequire(import.meta.url)('@iconify-json/ph/icons.json') as IconSet
  const found = set.icons[name]
  if (!found) throw new Error(`no icon ${name}`)
  return found.body
}

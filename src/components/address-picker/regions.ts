import { shallowRef } from 'vue'
import { getStorageSync } from '@/platform/storage'
import type { RegionIds, RegionRecord } from '@/store/records/common'

/** A region of a wheel; the wheel below it turns to its children. */
export interface Region {
  id: number
  name: string
  children?: Region[]
}

/** Every wheel starts with the wish for no region. */
const none = (...below: Region[]): Region => ({
  id: 0,
  name: '请选择',
  children: below.length ? below : undefined,
})
const nothing = none(none(none()))

/** The provinces with all that lies in them, shared by all region pickers. */
export const provinces = shallowRef<Region[]>([nothing])

let lastRead: unknown = ''

/** Takes over the regions that the app keeps on the phone; when there are none, the last ones stay. */
export function readRegions(): void {
  const kept = getStorageSync<string | RegionRecord[]>('regionAddress')
  if (!kept || kept === lastRead) return
  lastRead = kept
  provinces.value = regionTree(typeof kept === 'string' ? (JSON.parse(kept) as RegionRecord[]) : kept)
}

function regionTree(rows: RegionRecord[]): Region[] {
  const within = new Map<string, RegionRecord[]>()
  for (const row of rows) {
    const key = row.level === 1 ? '1' : `${row.level} ${row.parent_id}`
    within.set(key, [...(within.get(key) ?? []), row])
  }
  const regions = (key: string, below: (row: RegionRecord) => Region[] | undefined): Region[] =>
    (within.get(key) ?? []).map(row => ({ id: row.id, name: row.name, children: below(row) }))
  return [
    nothing,
    ...regions('1', province => [
      none(none()),
      ...regions(`2 ${province.id}`, city => [none(), ...regions(`4 ${city.id}`, () => undefined)]),
    ]),
  ]
}

/** The regions that the ids name, from the province down to the first that is missing or lies elsewhere. */
export function regionsOf(
  ids: readonly (number | string)[],
  wheel: Region[] | undefined = provinces.value,
): Region[] {
  const id = Number(ids[0])
  const region = id ? wheel?.find(region => region.id === id) : undefined
  return region ? [region, ...regionsOf(ids.slice(1), region.children ?? [])] : []
}

/** The region of a record as a picker takes it. */
export const regionIdsOf = ({ province_id, city_id, area_id }: Partial<RegionIds>): number[] =>
  [province_id, city_id, area_id].map(id => Number(id) || 0)

import { unlessRefused, useLoad } from '@/flows/load'
import type { Named } from '@/store/records/common'
import type { TagFilter } from './filters'

/** Chips under one heading, and the part of the query that they set. */
export interface TagGroup {
  title: string
  field: keyof TagFilter
  tags: Named[]
}

/** The sources, condition tags and tags by which customers can be filtered. */
export const useTagChoices = () =>
  useLoad(async (ask): Promise<TagGroup[]> => {
    const [sources, conditions, tagGroups] = await Promise.all([
      unlessRefused(ask('getSourceList', { type: 1 })),
      unlessRefused(ask('getTagLists')),
      unlessRefused(ask('getCommonTagLists')),
    ])
    const groups: TagGroup[] = [
      { title: '客户来源', field: 'source_ids', tags: sources ?? [] },
      {
        title: '合同金额总计',
        field: 'condition_tag_ids',
        tags: (conditions ?? []).map(({ id = 0, name }) => ({ id, name })),
      },
      ...(tagGroups ?? []).map(({ name, son_list = [] }) => ({
        title: name,
        field: 'tag_ids' as const,
        tags: son_list,
      })),
    ]
    return groups.filter(({ tags }) => tags.length)
  })

export const isTicked = (filter: TagFilter, field: keyof TagFilter, id: number): boolean =>
  filter[field].split(',').includes(String(id))

/** The filter with one chip turned over; the ids stand in the order of the chips. */
export function withTurned(
  filter: TagFilter,
  groups: readonly TagGroup[],
  field: keyof TagFilter,
  turnedId: number,
): TagFilter {
  const ids = groups
    .filter(group => group.field === field)
    .flatMap(({ tags }) => tags.map(({ id }) => id))
    .filter(id => isTicked(filter, field, id) !== (id === turnedId))
  return { ...filter, [field]: ids.join(',') }
}

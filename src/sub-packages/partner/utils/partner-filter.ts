/*
 * Turns what the user has chosen for the partner list into the fields of its query, and tells
 * whether that choice narrows the list. A view may lack its filter or its tags, and both functions
 * allow for that; the sort order doesn't count as narrowing.
 */
import { anyTime, type PeriodChoice } from '@/components/time-custom-range/periods'
import type { Named } from '@/store/records/common'
import type { PartnerTag } from '@/store/records/sources'

export const partnerSortType = {
  mostLeads: 1,
  fewestLeads: 2,
  mostDeals: 3,
  fewestDeals: 4,
  newest: 5,
  oldest: 6,
} as const

export const sortList = [
  { title: '线索条数降序', sortType: partnerSortType.mostLeads },
  { title: '线索条数升序', sortType: partnerSortType.fewestLeads },
  { title: '客户成交降序', sortType: partnerSortType.mostDeals },
  { title: '客户成交升序', sortType: partnerSortType.fewestDeals },
  { title: '创建时间降序', sortType: partnerSortType.newest },
  { title: '创建时间升序', sortType: partnerSortType.oldest },
]

interface PartnerFilter {
  updated: PeriodChoice
  introducer?: Named
}

export const noFilter = (): PartnerFilter => ({ updated: anyTime() })

/** What the partner list shows. A filter or tags that were confirmed are there, even with nothing chosen. */
export interface PartnerView {
  sortType: number
  filter?: PartnerFilter
  tagIds?: number[]
}

/**
 * Tags 3 and 7 are sent as `3,7`. The defaults step in only for parts that are undefined, so the
 * period can be read without a check.
 */
export const listQuery = ({ sortType, filter = noFilter(), tagIds = [] }: PartnerView) => ({
  clue_partner_tag_ids: tagIds.join(','),
  time_type: filter.updated.timeType,
  time_range: filter.updated.timeRange,
  user_id: filter.introducer?.id,
  sort_type: sortType,
})

export const isNarrowed = ({ filter, tagIds }: PartnerView): boolean =>
  !!(tagIds?.length || filter?.introducer || filter?.updated.timeType || filter?.updated.timeRange)

/**
 * A `company_id` that is missing or 0 puts a tag in the first group. Both groups are returned even
 * when one has no tags.
 */
export const tagGroups = (tags: readonly PartnerTag[]) => [
  { title: '系统标签', tags: tags.filter(tag => !tag.company_id) },
  { title: '自定义标签', tags: tags.filter(tag => tag.company_id) },
]

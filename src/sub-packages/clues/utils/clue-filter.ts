import { anyTime, type PeriodChoice } from '@/components/time-custom-range/periods'
import type { Named } from '@/store/records/common'
import { CONVERSION_STAGE } from '@/utils/clue-codes'

/** What the filter form asks, but for the types of leads, which the store keeps. */
export interface FieldFilter {
  period: PeriodChoice
  followers: Named[]
  creators: Named[]
  regionIds: number[]
  community?: Named
  stageIds: Stage['id'][]
  /** 2 the user follows the lead, 3 he collaborates. */
  userTypes: number[]
}

export interface TagFilter {
  tagIds: number[]
  /** Only contacts who have left their details more than once. */
  isRepeated: boolean
}

export interface Stage {
  id: number | 'status_3'
  name: string
}

export const blankFieldFilter = (): FieldFilter => ({
  period: anyTime(),
  followers: [],
  creators: [],
  regionIds: [0, 0, 0],
  stageIds: [],
  userTypes: [],
})

export const blankTagFilter = (): TagFilter => ({ tagIds: [], isRepeated: false })

export const sortOrders = [
  { code: 1, name: '更新时间降序' },
  { code: 2, name: '更新时间升序' },
  { code: 3, name: '剩余回收时间降序' },
  { code: 4, name: '剩余回收时间升序' },
]
export const NEWEST_FIRST = 1
export const SOONEST_RECYCLED_FIRST = 4

const idsOf = (people: Named[]) => people.map(({ id }) => id).join(',')

export const fieldQuery = (filter: FieldFilter) => ({
  ...filter.period,
  followUserIds: idsOf(filter.followers),
  creatorIds: idsOf(filter.creators),
  regionIds: filter.regionIds.some(Boolean) ? filter.regionIds.join(',') : '',
  communityId: filter.community?.id ?? '',
  followStage: filter.stageIds.join(','),
  userType: [...filter.userTypes].sort().join(','),
})

export const tagQuery = ({ tagIds, isRepeated }: TagFilter) => ({
  cpTagIds: tagIds.join(','),
  isMorecapital: Number(isRepeated),
})

export const narrows = (query: object): boolean => Object.values(query).some(Boolean)

/** The company's stages, and last the choice by which the server is asked for the converted leads. */
export const stageChoices = (stages: readonly Named[] = []): Stage[] => [
  ...stages.filter(({ name }) => name !== CONVERSION_STAGE),
  { id: 'status_3', name: CONVERSION_STAGE },
]

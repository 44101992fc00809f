/** Where a lead stands. */
export const ClueStatus = { pooled: 1, followed: 2, converted: 3, invalid: 4 } as const

/** Which leads a list shows, and in which role the user sees one. */
export const ListType = { mine: 1, team: 2, pool: 3, related: 5, ofSource: 8 } as const

/** What a call or a reminder is about. */
export const ObjectType = { clue: 1, customer: 2 } as const

/** What `updateCluesStatus` does with a lead. */
export const StatusType = { convert: 2, returnToPool: 3, invalidate: 4, activate: 5, grab: 6 } as const

/** The sets of tags that a company keeps. */
export const SystemTagType = {
  source: 1,
  invalidReason: 2,
  followUp: 3,
  houseType: 4,
  decorStyle: 5,
  stage: 6,
  decorProgress: 7,
} as const

/** The `field_type` of a form's further fields. Those above a long text are choices. */
export const FieldType = {
  line: 1,
  number: 2,
  pictures: 3,
  longText: 4,
  namedChoice: 5,
  tag: 6,
  community: 7,
} as const

/** What stands behind a source in place of a second level. */
export const SourceSubType = { customer: 2, referrer: 4, partner: 5 } as const

/** The stage of this name is no real one: it stands for the conversion, and is shown last. */
export const CONVERSION_STAGE = '转客户'

export const SweepStatus = { pending: 1, converted: 2, invalid: 3 } as const

export const sweepStatuses = [
  { id: SweepStatus.pending, name: '待处理' },
  { id: SweepStatus.converted, name: '已转化' },
  { id: SweepStatus.invalid, name: '无效' },
]

/** Where the new owner of a lead was found. */
export const AssignType = { region: 1, company: 2, addressBook: 3 } as const

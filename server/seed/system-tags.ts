/*
 * Gives the brand its system tags: the starter set, with sources, follow-up kinds and stages
 * replaced by lists of its own. The ids are fixed here instead of being left to the database, and
 * a source can hold further tags below it.
 */
import { CONVERSION_STAGE, SourceSubType, SystemTagType } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { addTags, starterTags, SWEEP_SOURCE, type TagPlan } from '../model/system-tags'
import { brand } from './organisation'

export const after = ['organisation']

/**
 * Ids follow the order of the names: 321 with four names gives 321 to 324. A name put in the
 * middle shifts the ids of all after it.
 */
const numbered = (first: number, ...names: string[]): TagPlan[] =>
  names.map((name, place) => ({ id: first + place, name }))

const brandTags: typeof starterTags = {
  ...starterTags,
  [SystemTagType.source]: [
    { id: 31, name: '自然到店' },
    { id: 32, name: '线上推广', below: numbered(321, '短视频', '公众号', '本地生活平台', '业主群团购') },
    { id: 33, name: '老客户介绍', sub_type: SourceSubType.customer },
    { id: 34, name: '推荐官', sub_type: SourceSubType.referrer },
    { id: 35, name: '合作伙伴', sub_type: SourceSubType.partner },
    { id: 36, name: SWEEP_SOURCE },
    { id: 37, name: '家博会' },
  ],
  [SystemTagType.followUp]: numbered(41, '首次沟通', '电话回访', '到店看样', '上门量房', '方案报价'),
  [SystemTagType.stage]: numbered(61, '初次沟通', CONVERSION_STAGE, '到店'),
}

export default ({ db }: Seeding): void => {
  // Object keys come back as strings, so the type is made a number again.
  for (const [type, plans] of Object.entries(brandTags)) addTags(db, brand, Number(type), plans)
}

/*
 * Sets up how the demonstration companies label and hand out leads: groups of labels for both, and
 * for the brand also the people responsible by region and the rules for helpers and the pool.
 */
import type { Seeding } from '../frame/api'
import { changeRules, regionRules } from '../model/clue-rules'
import { clueTagGroups, clueTags } from '../model/clue-tags'
import { ClueType } from '../model/clues'
import { brand, store } from './organisation'

export const after = ['organisation']

const tagGroups: [company_id: number, name: string, tags: string[]][] = [
  [brand, '紧急程度', ['急', '三个月内', '半年以后']],
  [brand, '需求', ['地暖', '人字拼', '全屋翻新', '精装改造']],
  [brand, '客户特点', ['价格敏感', '看重环保', '别墅大宅客户需设计师跟进']],
  [store, '需求', ['地暖', '旧房翻新', '出租房']],
]

/**
 * The first three rules share a province and go from the whole of it down to one area, with 0 for
 * a level that is left open.
 */
const responsible: [province_id: number, city_id: number, area_id: number, user_ids: number[]][] = [
  [310000, 0, 0, [18]],
  [310000, 310100, 0, [5, 16]],
  [310000, 310100, 310112, [5, 15]],
  [310000, 310100, 310115, [101, 102, 103]],
  [320000, 0, 0, [16]],
  [330000, 330100, 0, [104]],
]

export default ({ db }: Seeding): void => {
  for (const [company_id, name, tags] of tagGroups) {
    const group = clueTagGroups(db).insert({ company_id, name })
    // The group has to be inserted first, as its labels carry its id. Inside this loop name is the
    // label and no longer the group.
    for (const name of tags) clueTags(db).insert({ company_id, group_id: group.id, name })
  }
  for (const [province_id, city_id, area_id, user_ids] of responsible)
    regionRules(db).insert({ company_id: brand, province_id, city_id, area_id, user_ids })

  const salesDepartment = 5
  const partTimers = 3
  changeRules(db, brand, {
    helper_rules: {
      [ClueType.consumer]: { user_ids: [5, 7, 15, 16], auto_assign: 1, auto_user_ids: [101, 102] },
    },
    pool_limits: { [ClueType.business]: [salesDepartment] },
    pool_role_ids: [partTimers],
  })
}

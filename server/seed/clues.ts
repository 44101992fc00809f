/*
 * Enters leads for two companies, a few written out by hand and the rest made up in batches. Each
 * goes through a function from `cluesOf`, which fills in what the plan leaves out by counting the
 * leads entered so far. A call put in between therefore changes the made-up values of the leads
 * after it. `spread` sets how long each lead has been idle, and `follow` and `close` use it for
 * open and closed ones.
 */
import { AssignType, ClueStatus } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { minutes, stamp } from '../frame/time'
import { actingAt } from '../model/acting'
import { clueTags } from '../model/clue-tags'
import { assignments, clues, ClueType } from '../model/clues'
import { logOperation } from '../model/operation-log'
import { cluesOf, type Plan } from './clues/histories'
import { eastStore } from './downstream-stores'
import { brand, store } from './organisation'

export const after = ['company-set-up', 'communities', 'partners', 'referrers', 'clue-rules']

const DAY = 24
/** The hours that a lead may lie idle under the usual rules. */
const UNTIL_RECYCLED = 14 * DAY

const [wangYi, liEr, zhaoSan, qianSi, zhouLiu] = [7, 5, 15, 16, 18]
/**
 * `sourceOf` in the histories skips customer sources, so `mixed` sets this one itself, with a
 * customer's id behind it.
 */
const byCustomer = 33

export default (seeding: Seeding): void => {
  const { db, picture } = seeding
  const add = cluesOf(seeding, brand, 0)
  const urgent = { tag_ids: [clueTags(db).find({ company_id: brand, name: '急' })!.id] }

  // Two colleagues who have worked on the first four may still read them.
  for (const [place, name] of ['林女士', '高先生', '欧阳先生和太太', '许女士'].entries()) {
    // The third has been idle for 336 - 20 = 316 hours and is close to being recycled; the others
    // for 3, 12 and 30.
    const idle = place === 2 ? UNTIL_RECYCLED - 20 : 3 + place * 9
    add({ id: 1 + place, name, follower_id: liEr, reader_ids: [zhaoSan, qianSi], idle })
  }

  const garden = {
    community_id: 81,
    address: '花园路1号',
    province_id: 310000,
    city_id: 310100,
    area_id: 310112,
  }
  // Spelled out because the plan wins over made-up values: lead 103 is number 6, which would
  // otherwise get a `repeat_add_num` of 2.
  const walkIn = { ...garden, source_id: 31, source_rel_id: 0, repeat_add_num: 0, follower_id: zhaoSan }
  // His latest follow-up is long ago, but he has worked on it since, so it stands among his first.
  const recentlyEdited = { updated_at: stamp(new Date(seeding.now.getTime() - minutes(30))) }
  add({
    ...walkIn,
    ...urgent,
    ...recentlyEdited,
    id: 101,
    name: '陈一',
    phone: '13900000101',
    wechat: 'chenyi_home',
    helper_ids: [qianSi],
    followUps: 2,
    idle: UNTIL_RECYCLED - 5,
  })
  add({ ...walkIn, ...urgent, id: 102, name: '周二', phone: '13900000301', followUps: 1, idle: 1 })
  // Without a follower the creator has to be named, as it would otherwise default to follower 0.
  add({ ...walkIn, id: 103, name: '郑三', phone: '13900000103', follower_id: 0, creator_id: wangYi, idle: 1 })
  const described = add({
    ...walkIn,
    ...urgent,
    id: 104,
    name: '冯四',
    phone: '13900000104',
    followUps: 3,
    idle: 1.5,
  })
  // Spreading the made-up values first keeps the house type and area beside the new pictures and
  // remark.
  clues(db).update(described.id, {
    values: {
      ...described.values,
      plan_pictures: [picture('paper', 0)],
      site_pictures: [picture('room', 0), picture('room', 1)],
      remark:
        '三室两厅，全屋地暖。客厅和过道想做人字拼，卧室平铺即可；家里养了两只猫，要耐刮。\n三月底木工退场，四月初必须铺完，之后通风三个月入住。',
    },
  })

  /** Spreads leads over so many days, more of them over the latest. */
  const spread = (
    enter: typeof add,
    count: number,
    days: number,
    plan: Omit<Plan, 'idle'>,
    vary = (_: number): Partial<Plan> => ({}),
  ) =>
    Array.from({ length: count }, (_, place) =>
      enter({
        ...plan,
        idle: 2 + (plan.follower_id % 7) + (place / count) ** 1.5 * days * DAY,
        ...vary(place),
      }),
    )
  // Places 7 and 17 name customers 301 and 101, whom the customers seed enters only after this
  // one. Leads without a follower get no helpers and are on nobody's top list.
  const mixed =
    (follower_id: number) =>
    (place: number): Partial<Plan> => ({
      type: place % 4 === 3 ? ClueType.business : ClueType.consumer,
      helper_ids: place % 9 === 4 && follower_id ? [liEr, wangYi].filter(id => id !== follower_id) : [],
      top_user_ids: place === 3 && follower_id ? [follower_id] : [],
      ...(place % 10 === 7 && { source_id: byCustomer, source_rel_id: place % 20 === 7 ? 301 : 101 }),
    })
  // Thirteen days plus at most 8 hours is 320 hours, so these stay below `UNTIL_RECYCLED`.
  const follow = (follower_id: number, count: number, plan: Partial<Plan> = {}) =>
    spread(add, count, 13, { follower_id, ...plan }, mixed(follower_id))
  // The customers seed later turns the converted ones into customers.
  const close = (enter: typeof add, follower_id: number, converted: number, invalid: number) => {
    spread(enter, converted, 170, { follower_id, status: ClueStatus.converted, followUps: 4 })
    spread(enter, invalid, 170, { follower_id, status: ClueStatus.invalid, followUps: 1 })
  }

  follow(wangYi, 26)
  follow(liEr, 24)
  follow(zhouLiu, 12)
  follow(qianSi, 11)
  // The power of 1.5 crowds the leads towards now: place 11 of 22 is idle for 3 + 0.354 × 240,
  // about 88 hours, so half of them fall within the first 88 of some 240.
  spread(add, 22, 10, { follower_id: zhaoSan })
  for (let user_id = 101; user_id <= 120; user_id++) follow(user_id, 2)
  // Those who left keep theirs until they are handed over.
  follow(21, 26, { recycle_time: '' })
  follow(22, 7, { recycle_time: '' })
  follow(0, 24, { creator_id: wangYi })
  close(add, wangYi, 6, 4)
  close(add, liEr, 8, 3)
  close(add, qianSi, 3, 2)
  close(add, zhouLiu, 2, 1)

  for (const user_id of [wangYi, zhaoSan]) {
    const handOn = (type: number, receiver_id: number, receiver: string, plan: Partial<Plan>) => {
      // The assignment and its log entry need the new lead's id, and the entry takes the lead's
      // own time, 30 hours ago.
      const { id: clue_id, updated_at } = add({
        follower_id: 0,
        creator_id: user_id,
        idle: 30,
        followUps: 0,
        ...plan,
      })
      assignments(db).insert({ company_id: brand, clue_id, user_id, type, receiver_id })
      const lead = { id: clue_id, company_id: brand }
      logOperation(actingAt(db, user_id, updated_at), 'clue', lead, '指派了线索', [`指派给${receiver}`])
    }
    // The plan's company replaces the brand on the lead, while the assignment stays with the
    // brand. The tags are emptied because the made-up ones are the brand's.
    handOn(AssignType.company, eastStore, '城东店', { company_id: eastStore, tag_ids: [] })
    handOn(AssignType.region, liEr, '李二', { follower_id: liEr })
    handOn(AssignType.addressBook, qianSi, '钱四', { follower_id: qianSi })
  }

  // Phone numbers depend on the count alone. The brand uses 0 to 234, so starting at 1000 keeps
  // the two ranges apart.
  const addToStore = cluesOf(seeding, store, 1000)
  spread(addToStore, 12, 13, { follower_id: 30 })
  spread(addToStore, 23, 13, { follower_id: 32 })
  spread(addToStore, 4, 13, { follower_id: 0, creator_id: 30 })
  close(addToStore, 32, 3, 2)
}

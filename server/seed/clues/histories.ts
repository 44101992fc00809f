/*
 * Turns a short plan into a stored lead with a matching past. `cluesOf` reads the company's tags,
 * partners and rules once and returns a function that shares them, together with a running number.
 * That number picks the household, source, talks and reasons, so the same calls in the same order
 * give the same choices. From the number of follow-ups and the hours idle it derives the dates,
 * then inserts the lead, and last the follow-ups and log entries that need its id.
 */
import { ClueStatus, CONVERSION_STAGE, SourceSubType, SystemTagType } from '../../../src/utils/clue-codes'
import type { Seeding } from '../../frame/api'
import { daysFrom, stamp } from '../../frame/time'
import { actingAt } from '../../model/acting'
import { blankFollowUp, followUpLine } from '../../model/clue-follow-ups'
import { rulesOf } from '../../model/clue-rules'
import { clueTags } from '../../model/clue-tags'
import { blankClue, clueFollowUps, clues, ClueType, FollowUpType, type Clue } from '../../model/clues'
import { logOperation } from '../../model/operation-log'
import { partners } from '../../model/partners'
import { referrers } from '../../model/referrers'
import { PLAIN_SOURCE, SWEEP_SOURCE, tagsOf } from '../../model/system-tags'
import { householdsOf, nth } from './households'

/** What was said, in the order of the follow-up tags. */
const talks = [
  [
    '已加微信，发了橡木和胡桃木的实铺案例',
    '客户刚拿到钥匙，想先了解三层实木和强化地板的区别',
    '未接通，已发短信，明天上午再联系',
  ],
  ['电话沟通，客户预算每平方米300元左右，想要E0级环保板材', '水电已经进场，约了周六下午到店'],
  ['客户周末带家人到店看样，对人字拼很感兴趣，但担心地暖变形，已发送检测报告和三年内地暖工地的回访视频'],
  ['上门量房完成，客厅和三个房间共96平方米，等设计师出图'],
]
const shop = { location: '建材家居广场', longitude: 120.1062, latitude: 30.2995 }
const HOUR = 3_600_000

/**
 * Any field of a lead given here replaces the made-up one, dates and status included.
 */
export interface Plan extends Partial<Clue> {
  /**
   * 0 means nobody: the lead is then pooled by default and has no follow-ups.
   */
  follower_id: number
  /** How many hours ago something last happened to it. */
  idle: number
  /**
   * At most 4, the length of `talks`, because the count also picks the last tag and sets the
   * dates. If left out, it runs through 0 to 4 with the lead's number.
   */
  followUps?: number
}

const workingTimes = ['09:42', '14:18', '10:55', '16:07', '11:26', '17:34', '15:13']

/** Enters made-up leads of a company, each with the follow-ups, stages and log that led to its status. */
export function cluesOf(seeding: Seeding, company_id: number, firstNumber: number): (plan: Plan) => Clue {
  const { db, now, picture, recording } = seeding
  const tags = (type: number) => tagsOf(db, company_id, type)
  const householdOf = householdsOf(seeding, company_id)
  // What is left must have a `sub_type` that `sourceOf` has an entry for, or its lookup throws.
  const sources = tags(SystemTagType.source).filter(
    ({ name, sub_type }) => name !== SWEEP_SOURCE && sub_type !== SourceSubType.customer,
  )
  const stages = tags(SystemTagType.stage).filter(({ name }) => name !== CONVERSION_STAGE)
  const [talkTags, reasons, decorations] = [
    tags(SystemTagType.followUp),
    tags(SystemTagType.invalidReason),
    tags(SystemTagType.decorProgress),
  ]
  // The urgent tag is given only where a plan asks for it.
  const ownTags = clueTags(db).list({ company_id }, ({ name }) => name !== '急')
  const allPartners = partners(db).list({ company_id })
  const { recycle_day } = rulesOf(db, company_id)
  const samples = [picture('floor', 0), picture('floor', 1), picture('room', 0)]
  const call = { type: FollowUpType.call, content: '云电话通话', file_paths: [recording()] }

  // The number picks the source, and its full rounds through the sources pick who or what is
  // behind it. With five sources, number 12 takes the third source and the third choice behind it.
  function sourceOf(n: number, follower_id: number) {
    const { id, sub_type } = nth(sources, n)
    const behind = {
      [PLAIN_SOURCE]: () => tagsOf(db, company_id, SystemTagType.source, id),
      [SourceSubType.referrer]: () => referrers(db).list({ company_id, owner_id: follower_id }).slice(0, 3),
      [SourceSubType.partner]: () => allPartners.slice(0, 6),
    }[sub_type]!()
    // `nth` on an empty list gives undefined, so a source with nothing behind it is replaced by
    // the first source.
    if (behind.length)
      return { source_id: id, source_rel_id: nth<{ id: number }>(behind, Math.floor(n / sources.length)).id }
    return { source_id: sources[0]!.id, source_rel_id: 0 }
  }

  let number = firstNumber
  // `idle` and `followUps` are taken out here so that spreading `plan` below doesn't store them on
  // the lead.
  return ({ idle, followUps, ...plan }) => {
    const n = number++
    const {
      follower_id,
      creator_id = follower_id,
      status = follower_id ? ClueStatus.followed : ClueStatus.pooled,
    } = plan
    const type = plan.type ?? ClueType.consumer
    const count = follower_id ? (followUps ?? (n + 1) % (talks.length + 1)) : 0
    const last = new Date(now.getTime() - idle * HOUR)
    // Step 0 is the creation and step `count` the last event, with two days between steps. With
    // three follow-ups the lead was created 6 days before `last`, and they came 4, 2 and 0 days
    // before it. With none, it was created at `last`.
    const dayOfStep = (step: number) =>
      stamp(step < count ? daysFrom(last, (step - count) * 2, nth(workingTimes, n + step)) : last)
    const [created_at, updated_at] = [dayOfStep(0), stamp(last)]
    // The later spreads win: in every fourth lead the second talk becomes a recorded call with its
    // own content, and the third talk takes place at the shop.
    const told = talks.slice(0, count).map((choices, step) => ({
      ...blankFollowUp,
      tag_id: talkTags[step]!.id,
      content: nth(choices, n),
      created_at: dayOfStep(step + 1),
      ...(step === 1 && n % 4 === 0 && call),
      ...(step === 2 && { ...shop, file_paths: samples }),
    }))
    // One stage for every two follow-ups begun: 1 or 2 give one stage, 3 or 4 give two, dated on
    // the first and third follow-up.
    const reached = stages
      .slice(0, Math.ceil(count / 2))
      .map(({ id, name }, step) => ({ id, name, created_at: dayOfStep(step * 2 + 1) }))
    const reason = status === ClueStatus.invalid ? nth(reasons, n) : undefined
    const isFollowed = status === ClueStatus.followed

    // The order of the spreads matters: blank values first, then the made-up ones, and the plan
    // last so that it wins. Only a followed lead gets a day for recycling, counted from the last
    // event and not from an `updated_at` in the plan.
    const clue = clues(db).insert({
      ...blankClue(company_id, creator_id, created_at),
      ...householdOf(n, type),
      ...sourceOf(n, follower_id),
      status,
      status_at: isFollowed ? created_at : updated_at,
      tag_ids: ownTags.filter((_, place) => (n + place * 3) % 11 === 0).map(({ id }) => id),
      stages: reached.map(({ id, created_at }) => ({ tag_id: id, user_id: follower_id, created_at })),
      decorate_cdt_id: count && type === ClueType.consumer ? nth(decorations, n).id : 0,
      invalid_tag_id: reason?.id ?? 0,
      last_follow_msg: count ? followUpLine(talkTags[count - 1]!.name, told.at(-1)!.content) : '',
      followed_at: count ? updated_at : '',
      recycle_time: isFollowed ? stamp(daysFrom(last, recycle_day)) : '',
      repeat_add_num: n % 13 === 6 ? 2 : 0,
      updated_at,
      ...plan,
    })

    const about = { company_id, clue_id: clue.id, user_id: follower_id }
    // Entries are written in the name of the follower, except the creation, which belongs to the
    // creator.
    const log = (content: string, desc: string[], created_at: string, user_id = follower_id) =>
      logOperation(actingAt(db, user_id, created_at), 'clue', { id: clue.id, company_id }, content, desc)
    for (const followUp of told) clueFollowUps(db).insert({ ...followUp, ...about })
    log('创建了线索', [], created_at, creator_id)
    for (const stage of reached) log('完成了跟进阶段', [stage.name], stage.created_at)
    if (reason) log('转为无效', [reason.name], updated_at)
    if (status === ClueStatus.converted) log('转化为客户', [], updated_at)
    return clue
  }
}

/*
 * Enters customers in three rounds that build on each other. Known customers come first with fixed
 * ids, then converted leads become customers, and last `seedCompany` fills up each person's list
 * to a set total that counts those already there. `atWork` supplies the person and the moment of
 * each action, and a running turn picks names, sources, tags and talks, so the same run gives the
 * same choices.
 */
import { ClueStatus, SourceSubType, SystemTagType } from '../../src/utils/clue-codes'
import type { Seeding } from '../frame/api'
import { daysFrom, minutes, stamp } from '../frame/time'
import { actingAt, type Acting } from '../model/acting'
import { clues } from '../model/clues'
import { communities } from '../model/communities'
import { addEvent, EventKind, type TimelineEntry } from '../model/customer-events'
import { customerTags, followTags } from '../model/customer-settings'
import {
  createCustomer,
  createCustomerFromClue,
  customers,
  type Customer,
  type NewCustomer,
} from '../model/customers'
import { logOperation } from '../model/operation-log'
import { partners } from '../model/partners'
import { referrers } from '../model/referrers'
import { tagsOf } from '../model/system-tags'
import { brand, store } from './organisation'
import { decorator, platform } from './special-companies'

export const after = ['clues', 'communities', 'partners', 'referrers', 'company-set-up', 'point-settings']

/**
 * 33 surnames and 11 given names make a full name return every 33 turns.
 */
const surnames = [...'陈周吴徐孙胡朱黄赵杨秦尤施张孔曹严华金陶戚邹喻柏水窦章云苏潘葛奚范']
const givenNames = ['先生', '女士', '建国', '雅琴', '志强', '女士', '晓燕', '先生', '文博', '思远', '海宁']
const firms = ['上海禾木建筑装饰工程有限公司徐汇项目部', '云栖精品酒店', '欧阳先生和太太', '启明星幼儿园']
/** Each with the place of its tag among the company's follow-up tags. */
const followUps = [
  [0, '客户确认了灰橡色样，等物业开放施工时间'],
  [1, '夫妻俩到店看了三层实木，太太偏好人字拼，回去商量预算'],
  [2, '客厅加三间卧室共 86 平方米，次卧地面需要找平'],
  [0, '木工下周退场，约好月底前送货'],
  [3, '安装完成，客户对踢脚线收口提出修改，已约师傅周三下午上门处理并拍照回传，处理好以后再请客户验收签字'],
] as const

/** Somebody at work some days ago, at a time of day that `turn` varies; never later than now. */
export function atWork({ db, now }: Seeding, user_id: number, daysAgo: number, turn = 0): Acting {
  // Hours run from 9 to 14: turn 3 gives 12:21. Minutes aren't padded, so turn 1 passes 10:7.
  const time = daysFrom(now, -daysAgo, `${9 + (turn % 6)}:${(turn * 7) % 60}`)
  // A time today may still lie ahead; it is then moved to five minutes ago.
  const latest = new Date(now.getTime() - minutes(5))
  return { db, now: time < latest ? time : latest, user: { id: user_id } }
}

/**
 * Gives undefined for an empty list, which callers either check or rule out with `!`.
 */
export const inTurn = <T>(choices: readonly T[], turn: number): T | undefined =>
  choices[turn % choices.length]

/**
 * Sets `updated_at` to the time of this event even if a later one exists; the contracts seed puts
 * that right at its end.
 */
function note(acting: Acting, customer: Customer, entry: Parameters<typeof addEvent>[2]): void {
  addEvent(acting, customer, entry)
  customers(acting.db).update(customer.id, { updated_at: stamp(acting.now) })
}

/**
 * The company must have follow-up tags. A place past their end wraps round, and `more` wins over
 * the standard fields.
 */
function followUp(acting: Acting, customer: Customer, turn: number, more: Partial<TimelineEntry> = {}): void {
  const [place, content] = inTurn(followUps, turn)!
  const tag = inTurn(followTags(acting.db).list({ company_id: customer.company_id }), place)!
  note(acting, customer, { kind: EventKind.followUp, tag_id: tag.id, title: tag.name, content, ...more })
}

function seedKnownCustomers(seeding: Seeding): void {
  const enter = (user_id: number, daysAgo: number, fields: NewCustomer) =>
    createCustomer(atWork(seeding, user_id, daysAgo), fields)

  const zhou = enter(16, 120, {
    id: 101,
    company_id: brand,
    name: '周甲',
    mobile: '13700000101',
    wechat: 'zhoujia_home',
    remark: '家里有老人和小孩，优先环保等级',
    community_id: 61,
    address: '阳光路1号',
    source_type_id: 32,
    source_id: 321,
    tag_ids: [11],
    cooperation_user_ids: [5, 15],
  })
  logOperation(atWork(seeding, 16, 119), 'customer', zhou, '添加了协作人：李二、赵三')
  // Twelve follow-ups nine days apart, from 110 to 11 days ago, by three people in rotation.
  for (let turn = 0; turn < 12; turn++)
    followUp(atWork(seeding, inTurn([16, 5, 15], turn)!, 110 - turn * 9, turn), zhou, turn)
  followUp(atWork(seeding, 16, 1), zhou, 2, {
    file_paths: [0, 1, 2].map(variant => seeding.picture('room', variant)),
    address: '阳光小区',
    longitude: 121.3816,
    latitude: 31.1128,
  })
  // Turn 3 puts the call at 12:21, after the 9:00 follow-up of the same day.
  note(atWork(seeding, 5, 1, 3), zhou, {
    kind: EventKind.call,
    title: '云电话',
    file_paths: [seeding.recording(8)],
  })

  // Came through 周甲, who therefore has to be entered first.
  enter(16, 30, {
    id: 102,
    company_id: brand,
    name: 'R&D #1 部',
    mobile: '13700000102',
    source_type_id: 33,
    source_id: zhou.id,
    tag_ids: [21],
  })
  enter(5, 4, {
    id: 301,
    company_id: brand,
    name: '吴四',
    mobile: '13900000301',
    community_id: 82,
    address: '湖滨小区',
    source_type_id: 31,
  })
  enter(32, 3, { id: 401, company_id: store, name: '沈五', mobile: '13700000401', wechat: 'shenwu_hz' })
  // 407 and 412 are the namesakes of the attendance seed.
  customers(seeding.db).reserveId(412)
}

function seedConvertedLeads(seeding: Seeding): void {
  const { db } = seeding
  // Each is created by the lead's follower at the time when it was converted.
  for (const clue of clues(db).list({ status: ClueStatus.converted }))
    createCustomerFromClue(actingAt(db, clue.follower_id, clue.status_at), clue)
}

/** Gives people of a company customers until each has as many as he should. */
function seedCompany(seeding: Seeding, company_id: number, shares: [user_id: number, count: number][]): void {
  const { db, now } = seeding
  const ofCompany = { company_id }
  const estates = communities(db).list(ofCompany)
  // Leaves out the groups, which have `pid` 0.
  const tags = customerTags(db).list(ofCompany, ({ pid }) => pid > 0)
  const sources = tagsOf(db, company_id, SystemTagType.source)
  const [allPartners, allReferrers] = [partners(db).list(ofCompany), referrers(db).list(ofCompany)]
  // Starting from the company's id lets companies begin at different places in the lists.
  let turn = company_id % 100

  for (const [user_id, count] of shares) {
    // Known and converted customers count towards the share: user 7 has 6 from leads, so a share
    // of 32 adds 26.
    const his = customers(db).list({ company_id, follow_id: user_id })
    const sourceOf = () => {
      const source = inTurn(sources, turn)
      if (!source) return {}
      // `his` is read anew at each call, so the first customers added can be the source of later
      // ones.
      const behind: Record<number, { id: number }[]> = {
        [SourceSubType.customer]: his.slice(0, 2),
        [SourceSubType.referrer]: allReferrers.filter(({ owner_id }) => owner_id === user_id),
        [SourceSubType.partner]: allPartners,
      }
      const choices = behind[source.sub_type] ?? tagsOf(db, company_id, SystemTagType.source, source.id)
      // A plain source can stand alone; one that needs somebody behind it gives way to the first
      // source.
      if (!choices.length) return { source_type_id: source.sub_type ? sources[0]!.id : source.id }
      return { source_type_id: source.id, source_id: inTurn(choices, Math.floor(turn / sources.length))!.id }
    }
    while (his.length < count) {
      turn++
      // The oldest come first: with 6 of 32 present, the next is 152 days old plus 0 to 2, and the
      // last at most 2. For a share of one the formula gives 0, so the turn spreads the age over
      // 90 days.
      const age =
        Math.round(((count - his.length - 1) / count) * 195) + (count > 1 ? turn % 3 : (turn * 13) % 90)
      const estate = turn % 7 === 3 ? undefined : inTurn(estates, turn)
      const flat = `${1 + (turn % 18)}幢${1 + (turn % 22)}0${1 + (turn % 4)}室`
      // The third from last is pinned by its follower. `flatMap` with an empty array drops tags
      // that a company doesn't have.
      const customer = createCustomer(atWork(seeding, user_id, age, turn), {
        company_id,
        name: turn % 19 === 4 ? inTurn(firms, turn)! : inTurn(surnames, turn)! + inTurn(givenNames, turn)!,
        mobile: `137${20_480_033 + turn * 6151}`,
        wechat: turn % 3 ? `floor${5100 + turn * 17}` : '',
        remark: turn % 5 ? '' : '周末才有空，工作日请发微信',
        community_id: estate?.id ?? 0,
        address: estate ? estate.name + flat : '',
        ...sourceOf(),
        tag_ids: [...Array(turn % 3).keys()].flatMap(place => inTurn(tags, turn + place * 3)?.id ?? []),
        cooperation_user_ids:
          company_id === brand && turn % 6 === 2 ? [inTurn([16, 7, 5, 18, 101], turn)!] : [],
        pins: count - his.length === 3 ? [{ user_id, at: daysFrom(now, -1).getTime() }] : [],
      })
      // Follows soon after the creation: at an age of 100 days, 95 days ago. Customers who came
      // today get none.
      if (age && turn % 8 !== 5)
        followUp(atWork(seeding, user_id, Math.floor(age * 0.95), turn), customer, turn)
      // The loop ends only because this list grows.
      his.push(customer)
    }
  }
}

/**
 * The order matters: fixed ids are taken first, and the shares have to see the converted leads.
 */
export default (seeding: Seeding): void => {
  seedKnownCustomers(seeding)
  seedConvertedLeads(seeding)
  const firstGroup = Array.from({ length: 20 }, (_, place): [number, number] => [101 + place, 1])
  seedCompany(seeding, brand, [
    [7, 32],
    [5, 24],
    [21, 25],
    [22, 3],
    [18, 8],
    [15, 8],
    [16, 10],
    ...firstGroup,
  ])
  seedCompany(seeding, store, [
    [30, 9],
    [32, 21],
    [7, 2],
  ])
  seedCompany(seeding, platform, [[50, 3]])
  seedCompany(seeding, decorator, [[51, 3]])
}

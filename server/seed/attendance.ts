/*
 * Seeds the clocking rules of two workplaces and what their people clocked from the first of last
 * month until now, along with two customers who share a name. Mishaps, times and places are worked
 * out from the user id and the number of days ago, not drawn at random, so starting at the same
 * moment gives the same rows. For each member the days worked are listed once, and both commutes
 * and visits are made from that list. Labels have to be inserted before the visits that look them
 * up.
 */
import { CommuteType, PlaceBinding, RuleSwitch, VisitedType } from '../../src/utils/attendance-codes'
import { ClueStatus } from '../../src/utils/clue-codes'
import { minuteOfDay, timeAtMinute } from '../../src/utils/dates'
import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { clockTags, commutes, visits, type Clocked } from '../model/clock-records'
import {
  isWorkDay,
  saveOutsideRule,
  saveShift,
  usualOutsideRule,
  usualShift,
  type Shift,
} from '../model/clock-rules'
import { judge } from '../model/clocking'
import { clues } from '../model/clues'
import { createCustomer, customers } from '../model/customers'
import { members, type Member } from '../model/organisation'
import { brandTags, everydayTagCount, phones, remarks, sitesOf } from './attendance/words'
import { atWork, inTurn } from './customers'
import { brand, store } from './organisation'

// The namesakes come when the other customers have got their contracts.
export const after = ['company-set-up', 'contracts', 'approvals', 'hand-over']

/** These people have clocked nothing yet today, so that clocking in can be tried out. */
const stillToClock = [7, 15]

interface Workplace {
  company_id: number
  shift: Shift
  street: string
}

const showroom: Workplace = {
  company_id: brand,
  street: '上海市黄浦区黄陂北路227号',
  shift: {
    ...usualShift,
    select_week: [1, 2, 3, 4, 5, 6],
    on_work_start_time: '08:00',
    on_work_end_time: '10:00',
    off_work_start_time: '17:30',
    off_work_end_time: '20:00',
    break_type: RuleSwitch.on,
    clock_type: PlaceBinding.bound,
    latitude: 31.23,
    longitude: 121.47,
    address: '示范品牌上海展厅',
  },
}

const shop: Workplace = {
  company_id: store,
  street: '浙江省杭州市西湖区古墩路701号',
  shift: {
    ...usualShift,
    select_week: [1, 2, 3, 4, 5, 6, 0],
    on_work_time: '09:30',
    off_work_time: '18:30',
    latitude: 30.2995,
    longitude: 120.1062,
    address: '建材家居广场',
    distance: 2,
  },
}

/**
 * The order counts, as mishapOf picks by position.
 */
const mishaps = ['late', 'earlyLeave', 'forgotOff', 'absent', 'misplaced', 'late', 'forgotOn'] as const

/** 赵三 meets with every mishap within two weeks, most others now and then, and some people never. */
function mishapOf(user_id: number, daysAgo: number): (typeof mishaps)[number] | undefined {
  // Only odd days bring a mishap: 1, 3 and 5 days ago ask for places 0, 1 and 2, and 13 days ago
  // for place 6, the last.
  if (user_id === 15) return daysAgo % 2 ? inTurn(mishaps, (daysAgo - 1) / 2) : undefined
  const isReliable = user_id % 3 === 0 && user_id !== 30
  // The remainder runs from 0 to 28 but the list has seven entries, so most days find undefined,
  // which means a normal day. For user 5, three days ago gives 33 + 25 = 58, remainder 0, hence
  // late; one day ago gives 36, remainder 7, hence nothing.
  return isReliable ? undefined : mishaps[(daysAgo * 11 + user_id * 5) % 29]
}

const minutesAfter = (time: string, minutes: number): string => timeAtMinute(minuteOfDay(time) + minutes)

/**
 * Compared as text, which works because both sides put the year first and pad with zeros. The cut
 * at 16 characters drops the seconds, and the current minute itself doesn't count as past.
 */
const hasHappened = ({ now }: Seeding, { date, time }: Clocked) => `${date} ${time}` < stamp(now).slice(0, 16)

function seedCommutes(
  seeding: Seeding,
  { company_id, shift, street }: Workplace,
  user_id: number,
  daysAgo: number,
): void {
  const mishap = mishapOf(user_id, daysAgo)
  const turn = user_id * 7 + daysAgo * 13
  const clock = (type: number, time: string, isAway = false) => {
    const clocked: Clocked = {
      date: day(daysFrom(seeding.now, -daysAgo)),
      time,
      latitude: shift.latitude + (isAway ? 0.002 : 0),
      longitude: shift.longitude,
      place_name: isAway ? '地铁站2号口' : shift.address,
      address: isAway ? `${street}附近` : street,
      equipment_name: inTurn(phones, user_id)!,
      remark: '',
      image_paths: [],
    }
    // Seeded at noon, today has an arrival but no leaving yet. The verdict comes from judge and
    // not from the mishap, so it agrees with the shift even if its hours are changed.
    if (hasHappened(seeding, clocked))
      commutes(seeding.db).insert({ company_id, user_id, type, ...clocked, ...judge(shift, type, clocked) })
  }
  if (mishap === 'absent') return
  // In minutes from the start of work: 2 to 38 after it when late, otherwise up to 27 before. User
  // 5 three days ago has turn 35 + 39 = 74, and 74 % 37 is 0, so he comes 2 minutes late.
  const arrival = mishap === 'late' ? 2 + (turn % 37) : -(turn % 28)
  // From the end of work: 5 to 28 minutes before it for an early leave, otherwise up to 74 after.
  const leaving = mishap === 'earlyLeave' ? -5 - (turn % 24) : turn % 75
  if (mishap !== 'forgotOn')
    clock(CommuteType.onWork, minutesAfter(shift.on_work_time, arrival), mishap === 'misplaced')
  if (mishap !== 'forgotOff') clock(CommuteType.offWork, minutesAfter(shift.off_work_time, leaving))
}

/** The customers and leads that somebody can have visited. */
function contactsOf({ db }: Seeding, { company_id, user_id }: Member) {
  const his = customers(db).list({ company_id, follow_id: user_id })
  const leads = clues(db).list({ company_id, follower_id: user_id, status: ClueStatus.followed })
  // Customers keep their number in mobile and leads in phone; both are given as phone, so that a
  // visit can copy either.
  return [
    ...his.map(row => ({ ...row, type: VisitedType.customer, phone: row.mobile })),
    ...leads.map(row => ({ ...row, type: VisitedType.clue })),
  ]
}

function seedVisits(seeding: Seeding, member: Member, workedDaysAgo: number[]): void {
  const { db, now, picture } = seeding
  const { company_id, user_id } = member
  const tags = clockTags(db).list({ company_id }).slice(0, everydayTagCount)
  const contacts = contactsOf(seeding, member)
  for (const daysAgo of workedDaysAgo) {
    const date = day(daysFrom(now, -daysAgo))
    // A contact made on the day itself is left out: a stamp with a time sorts after the bare date
    // it begins with.
    const known = contacts.filter(({ created_at }) => created_at < date)
    const isOut = (daysAgo + user_id) % 2 === 0 && mishapOf(user_id, daysAgo) !== 'absent'
    if (!isOut || !known.length) continue
    for (const start of daysAgo % 3 ? ['10:30'] : ['10:30', '14:30']) {
      // The days on which one person is out are all odd or all even, so halving them gives
      // neighbouring numbers. The hour, 10 or 14, sets the two visits of one day apart.
      const turn = user_id + Math.floor(daysAgo / 2) * 5 + Number(start.slice(0, 2))
      const contact = inTurn(known, turn)!
      // For ids below 100 this runs from 0 to 5. Place 5 lies past the everyday labels, so the
      // visit gets label 0 and the last remark.
      const place = turn % (user_id < 100 ? everydayTagCount + 1 : 3)
      const clocked: Clocked = {
        ...inTurn(sitesOf[company_id]!, turn)!,
        date,
        time: minutesAfter(start, (turn * 17) % 80),
        equipment_name: inTurn(phones, user_id)!,
        remark: inTurn(remarks, place)!,
        image_paths: Array.from({ length: 1 + (turn % 3) }, (_, more) => picture('room', turn + more)),
      }
      if (hasHappened(seeding, clocked))
        visits(db).insert({
          company_id,
          user_id,
          ...clocked,
          obj_type: contact.type,
          obj_id: contact.id,
          obj_user_name: contact.name,
          obj_user_phone: contact.phone,
          clock_tag_id: tags[place]?.id ?? 0,
        })
    }
  }
}

/** The rule, and what the staff has clocked since the first of last month. */
function seedWorkplace(seeding: Seeding, workplace: Workplace): void {
  const { db, now } = seeding
  const { company_id, shift } = workplace
  // Day 0 of this month is the last day of the month before, so this adds the length of last month
  // to today's date. On 15 March after a February of 28 days it gives 43, and 42 days ago is 1
  // February.
  const daysKept = now.getDate() + new Date(now.getFullYear(), now.getMonth(), 0).getDate()
  // The shift holds from midnight of the first day kept, so that no seeded day comes before its
  // rule.
  saveShift(db, company_id, shift, daysFrom(now, 1 - daysKept, '00:00'))

  for (const member of members(db).list({ company_id })) {
    // Counts down from the oldest day to 0, today, so rows go in by date.
    const workedDaysAgo = Array.from({ length: daysKept }, (_, passed) => daysKept - 1 - passed).filter(
      daysAgo => {
        const date = day(daysFrom(now, -daysAgo))
        // The first day of work counts and the day of leaving doesn't. The time of leaving is read
        // only for those whose status isn't 1.
        const isEmployed =
          date >= member.job_at && (member.status === 1 || date < member.resigned_time.slice(0, 10))
        return isEmployed && isWorkDay(shift, date) && (daysAgo > 0 || !stillToClock.includes(member.user_id))
      },
    )
    for (const daysAgo of workedDaysAgo) seedCommutes(seeding, workplace, member.user_id, daysAgo)
    seedVisits(seeding, member, workedDaysAgo)
  }
}

/**
 * The same name with different numbers, one with an address and the other with a WeChat name, so
 * the two can be told apart only by such details.
 */
function seedNamesakes(seeding: Seeding): void {
  const namesake = { company_id: brand, name: '陈晨' }
  createCustomer(atWork(seeding, 15, 410), {
    ...namesake,
    id: 407,
    mobile: '13700000407',
    address: '阳光小区6幢802室',
  })
  createCustomer(atWork(seeding, 15, 402), {
    ...namesake,
    id: 412,
    mobile: '13700000412',
    wechat: 'chenchen_sh',
  })
}

export default (seeding: Seeding): void => {
  const { db } = seeding
  seedNamesakes(seeding)
  for (const name of brandTags) clockTags(db).insert({ company_id: brand, name })
  saveOutsideRule(db, brand, { ...usualOutsideRule, distance: 5, is_upload_image: RuleSwitch.on })
  seedWorkplace(seeding, showroom)
  seedWorkplace(seeding, shop)
}

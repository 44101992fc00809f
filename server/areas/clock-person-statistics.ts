/*
 * Answers the day, list and month views of one member's clockings and visits. Each handler
 * resolves the member through visibleMember before attendanceOf loads a period, so whose data may
 * be read is settled first. The month views go through monthOf; the day view loads whole weeks
 * instead, because its calendar marks faults beyond the chosen day. Three of the handlers work on
 * plain attendance and one adds a tag filter, while routes under stat and teamStat can share a
 * handler since user_id alone makes the difference.
 */
import type { ClockDay, ClockMonth, CommuteMonth, VisitMonth } from '../../src/store/records/attendance'
import { commuteTypeNames } from '../../src/utils/attendance-codes'
import { own, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { attendanceOf, hasFault, type Attendance } from '../model/clock-days'
import { clockTags, visitName } from '../model/clock-records'
import { minutesWorked } from '../model/clock-rules'
import { faultsInWords } from '../model/clocking'
import { monthPeriod, periodOf, PeriodType } from '../model/periods'
import { lookingRights, visibleMember } from './attendance/access'
import { abnormalityField, commuteFigures, labelField, visitsByLabel, withLabel } from './attendance/figures'
import { dateInWords, dayInWords, lengthInWords, monthInWords, weekdayInWords } from './attendance/words'

// One person's days and months: the user's own, or with `user_id` those of somebody in his team.

const whose = { user_id: read.id().optional() }
const dayFields = { ...whose, date: read.date().required() }
const reportFields = { ...whose, date: read.month().required() }
const commuteListFields = { ...whose, month: read.month().required(), type: abnormalityField }
const visitListFields = { ...whose, month: read.month().required(), clock_tag_id: labelField }

/**
 * One member goes in, so the first element is his attendance.
 */
const monthOf = (call: Call, month: string, user_id?: number): Attendance =>
  attendanceOf(call, [visibleMember(call, user_id)], monthPeriod(month))[0]!

/** The weeks of a day's month, each of them whole: the calendar shows a week across the month's end. */
function weeksAround(date: string): read.Period {
  // Noon is given so that the string is read as local time in the middle of the day. For
  // 2024-05-15 the month starts on a Wednesday and ends on a Friday, so the period runs from late
  // April into early June.
  const weekOf = (day: string) => periodOf(PeriodType.week, new Date(`${day}T12:00`))!
  const [first, last] = monthPeriod(date.slice(0, 7))
  return [weekOf(first)[0], weekOf(last)[1]]
}

function clockDay({ date, user_id }: read.Input<typeof dayFields>, call: Call): ClockDay {
  const { days, visits } = attendanceOf(call, [visibleMember(call, user_id)], weeksAround(date))[0]!
  // The loaded weeks cover the whole month of the date, which is why the day is sure to be among
  // them. A narrower period would break this assertion.
  const { shift, slots } = days.find(day => day.date === date)!
  // Relies on the slots standing in the order on, off. Unless both were clocked, the length is
  // given as 0小时0分钟.
  const [on, off] = slots.map(({ commute }) => commute)
  // abnormal_stat runs over all the loaded weeks, for the marks in the calendar; the other parts
  // are of the chosen day. A slot without a clocking gets id 0 and an empty clock_at, but keeps
  // its due time.
  return {
    abnormal_stat: days.filter(({ faults }) => faults.length).map(day => day.date),
    commute_record: slots.map(({ type, due_at, commute, faults }) => ({
      id: commute?.id ?? 0,
      type: commuteTypeNames[type]!,
      time: due_at,
      clock_at: commute?.time ?? '',
      abnormal_type: faultsInWords(faults),
    })),
    outside_record: visits
      .filter(visit => visit.date === date)
      .map(({ id, time, clock_tag_id, obj_user_name, place_name, image_paths }) => ({
        id,
        clock_at: time,
        name: `${visitName(call.db, clock_tag_id)}·${obj_user_name}`,
        place_name,
        image_url: image_paths.map(call.link),
      })),
    work_length: lengthInWords(on && off ? minutesWorked(shift, on.time, off.time) : 0),
  }
}

function commuteMonth(
  { month, type, user_id }: read.Input<typeof commuteListFields>,
  call: Call,
): CommuteMonth {
  // Without a type the list holds every judged day, faultless ones too; with one, the days that
  // have this fault. The filter compares with undefined, so a type of 0 would still count as
  // chosen.
  const { member, days } = monthOf(call, month, user_id)
  return {
    username: member.name,
    month: monthInWords(month),
    list: days
      .filter(day => (type === undefined ? day.isJudged : hasFault(day, type)))
      .map(day => ({
        date_watch: `${dateInWords(day.date)} ${weekdayInWords(day.date)}`,
        content: dayInWords(day),
      })),
  }
}

function visitMonth(
  { month, clock_tag_id, user_id }: read.Input<typeof visitListFields>,
  call: Call,
): VisitMonth {
  const { member, visits } = monthOf(call, month, user_id)
  // An absent tag or 0 skips the ownership check, and the reply then takes the name that visitName
  // gives for 0.
  const tag = clock_tag_id ? own(clockTags(call.db), clock_tag_id, call.company, '打卡标签不存在') : undefined
  // An empty name or place is dropped before joining, so the content has no stray dot at either
  // end.
  return {
    username: member.name,
    tag_name: visitName(call.db, tag?.id ?? 0),
    list: withLabel(visits, clock_tag_id).map(({ date, time, obj_user_name, place_name }) => ({
      date: `${dateInWords(date)} ${time}`,
      content: [obj_user_name, place_name].filter(Boolean).join('·'),
    })),
  }
}

function monthReport(
  { date, user_id }: read.Input<typeof reportFields>,
  call: Call,
): ClockMonth<'normal_count' | 'abnormal_count'> {
  const { days, visits } = monthOf(call, date, user_id)
  // Each day goes in as a group of its own, whereas the team statistics pass one group per member.
  // The normal and abnormal figures therefore count days here and people there.
  const { counts, normal, abnormal } = commuteFigures(days.map(day => [day]))
  return {
    commute_stat: { ...counts, normal_count: normal, abnormal_count: abnormal },
    outside_stat: visitsByLabel(call.db, visits),
  }
}

export default (api: Api): void => {
  api.get('/manage/clock/stat/statPersonalDayList', lookingRights, dayFields, clockDay)
  api.get('/manage/clock/teamStat/statPersonalDayList', lookingRights, dayFields, clockDay)
  api.get('/manage/clock/stat/getPersonalCommuteList', lookingRights, commuteListFields, commuteMonth)
  api.get('/manage/clock/teamStat/getPersonalCommuteList', lookingRights, commuteListFields, commuteMonth)
  api.get('/manage/clock/stat/statPersonalMonthList', lookingRights, reportFields, monthReport)
  api.get('/manage/clock/teamStat/getPersonalOutsideList', lookingRights, visitListFields, visitMonth)
}

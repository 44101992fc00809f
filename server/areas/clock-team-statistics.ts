/*
 * Sums up a team's attendance for one day or one month, as totals or as a row per member. Every
 * route loads its data through teamAttendance, which picks the members by department and the
 * period by date or month. The totals come from teamFigures and visitsByLabel; the lists describe
 * each member in words through the function that rowMaker returns. One day and one month are
 * worded differently, so the list routes branch on whether a date was given.
 */
import type { ClockMonth, TeamClockDay, TeamClockRow } from '../../src/store/records/attendance'
import type { PageData } from '../../src/store/records/common'
import { abnormalityNames } from '../../src/utils/attendance-codes'
import { refuse, type Api, type Call } from '../frame/api'
import { paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { attendanceOf, hasFault, type Attendance, type WorkDay } from '../model/clock-days'
import type { Member } from '../model/organisation'
import { monthPeriod } from '../model/periods'
import { lookingRights, teamMembers } from './attendance/access'
import { abnormalityField, commuteFigures, labelField, visitsByLabel, withLabel } from './attendance/figures'
import { dayInWords, departmentNames } from './attendance/words'

/** A list is of one day or of one month. */
const listFields = { date: read.date(), month: read.month(), department_id: read.id().optional() }
const commuteListFields = { ...listFields, type: abnormalityField }
const visitListFields = { ...listFields, ...paging, clock_tag_id: labelField }

/**
 * A date wins over a month when both are sent, and the list routes test the date first for the
 * same reason. With neither the request is refused. One day is asked for as a period with equal
 * ends.
 */
function teamAttendance(
  call: Call,
  { date, month, department_id }: Partial<read.Input<typeof listFields>>,
): Attendance[] {
  const team = teamMembers(call, department_id)
  if (date) return attendanceOf(call, team, [date, date])
  if (month) return attendanceOf(call, team, monthPeriod(month))
  throw refuse('请选择日期')
}

/**
 * One group of days per member goes in, so the normal and abnormal totals are about members.
 */
function teamFigures(team: Attendance[]) {
  const { counts, normal, abnormal } = commuteFigures(team.map(({ days }) => days))
  return { ...counts, normal_total: normal, abnormal_total: abnormal }
}

const shownMember = ({ link }: Call, { user_id, name, picture }: Member) => ({
  id: user_id,
  name,
  picture: link(picture),
})

/**
 * The departments are loaded when the maker is created, so make it once per request and not once
 * per row.
 */
function rowMaker(call: Call): (member: Member, content: string) => TeamClockRow {
  const departmentsOf = departmentNames(call)
  return (member, content) => ({
    ...shownMember(call, member),
    department_name: departmentsOf(member),
    content,
  })
}

/** "迟到2次、缺卡1次": of every abnormality, or only of the wanted one. */
function faultCountsInWords(days: WorkDay[], wanted?: number): string {
  // The names are keyed by code, and object keys are strings, so they are turned back into the
  // numbers that hasFault takes. A wanted code of 0 would count as given, as the test is for
  // undefined.
  const abnormalities = wanted === undefined ? Object.keys(abnormalityNames).map(Number) : [wanted]
  const counts = abnormalities.flatMap(abnormality => {
    // Counts days, not single faults: a day on which the same fault occurs twice adds 1. A count
    // of 0 leaves the fault out of the text.
    const count = days.filter(day => hasFault(day, abnormality)).length
    return count ? `${abnormalityNames[abnormality]}${count}次` : []
  })
  // With nothing to count, a single judged day is enough for 正常; 未打卡 is left for a period in which
  // no day has been judged.
  return counts.join('、') || (days.some(day => day.isJudged) ? '正常' : '未打卡')
}

export default (api: Api): void => {
  api.get(
    '/manage/clock/teamStat/statTeamDayList',
    lookingRights,
    { date: read.date().required() },
    (input, call): TeamClockDay => {
      const team = teamAttendance(call, input)
      // Holds each member with at least one visit once, so outside_total is the number of people
      // who were out, not of visits.
      const user_datas = team
        .filter(({ visits }) => visits.length)
        .map(({ member }) => shownMember(call, member))
      return { commute_stat: teamFigures(team), user_datas, outside_total: user_datas.length }
    },
  )

  api.get(
    '/manage/clock/teamStat/statTeamMonthList',
    lookingRights,
    { date: read.month().required() },
    ({ date: month }, call): ClockMonth<'normal_total' | 'abnormal_total'> => {
      // The field is called date but holds a month, so it is passed on under the name month.
      // Passed as date, it would be taken for a single day.
      const team = teamAttendance(call, { month })
      const allVisits = team.flatMap(({ visits }) => visits)
      return { commute_stat: teamFigures(team), outside_stat: visitsByLabel(call.db, allVisits) }
    },
  )

  api.get(
    '/manage/clock/teamStat/getTeamCommuteList',
    lookingRights,
    commuteListFields,
    (input, call): TeamClockRow[] => {
      const { date, type } = input
      const row = rowMaker(call)
      // Without a type, members with a due day are listed; with one, those who have that fault in
      // the period. For a single day days[0] is that day, and its words name all its faults,
      // whatever type was asked for. For a month a given type narrows the words as well.
      return teamAttendance(call, input)
        .filter(({ days }) => days.some(day => (type === undefined ? day.isDue : hasFault(day, type))))
        .map(({ member, days }) => row(member, date ? dayInWords(days[0]!) : faultCountsInWords(days, type)))
    },
  )

  api.get(
    '/manage/clock/teamStat/getTeamOutsideList',
    lookingRights,
    visitListFields,
    (input, call): PageData<TeamClockRow> => {
      const row = rowMaker(call)
      const rows = teamAttendance(call, input).flatMap(({ member, visits }) => {
        const wanted = withLabel(visits, input.clock_tag_id)
        // A day gives one row per member with the number of his visits, and none for a member
        // without any. A month gives a row per member and tag, so 3 visits under one tag and 2
        // under another make two rows, each with its clock_tag_id.
        if (input.date) return wanted.length ? row(member, `外出${wanted.length}次`) : []
        return visitsByLabel(call.db, wanted).map(({ clock_tag_id, clock_tag_name, number }) => ({
          ...row(member, `${clock_tag_name}${number}次`),
          clock_tag_id,
        }))
      })
      // Rows are cut into pages at the end, since a member can give several rows or none and
      // paging the members would miscount.
      return paged(rows, input)
    },
  )
}

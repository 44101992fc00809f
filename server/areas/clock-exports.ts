/*
 * Builds attendance spreadsheets for the user himself or for his team. Both routes pass a list of
 * members to report, which loads their attendance, flattens it into Line rows and lets each column
 * pick its cell from a row. A row comes from a slot or from a visit, and that decides which cells
 * stay empty. clock_type can leave out one sort of row together with the columns that belong to
 * it.
 */
import { commuteTypeNames, ReportKind } from '../../src/utils/attendance-codes'
import { refuse, type Api, type Call } from '../frame/api'
import { spreadsheet, type Download } from '../frame/download'
import * as read from '../frame/read'
import { day, daysFrom } from '../frame/time'
import { attendanceOf, type Attendance, type Slot } from '../model/clock-days'
import { visitName, type Clocked, type Visit } from '../model/clock-records'
import type { Member } from '../model/organisation'
import { lookingRights, teamMembers } from './attendance/access'
import { phoneReader } from './attendance/visits'
import { departmentNames, slotInWords, weekdayInWords } from './attendance/words'

const LONGEST_DAYS = 366

const exportFields = {
  start_date: read.date().required('请选择时间范围'),
  end_date: read.date().required('请选择时间范围'),
  clock_type: read.oneOf(Object.values(ReportKind)).optional(),
}
const teamFields = { ...exportFields, department_id: read.id().optional() }

/** A line of a report: clocking on or off, whether it happened or not, or a visit. */
interface Line {
  member: Member
  date: string
  clocked?: Clocked
  slot?: Slot
  visit?: Visit
}

/**
 * Each slot of a due day gives a line, so a missed clocking shows up too, with clocked unset. Days
 * that aren't due give none.
 */
const commuteLines = ({ member, days }: Attendance): Line[] =>
  days
    .filter(({ isDue }) => isDue)
    .flatMap(({ date, slots }) => slots.map(slot => ({ member, date, slot, clocked: slot.commute })))

const visitLines = ({ member, visits }: Attendance): Line[] =>
  visits.map(visit => ({ member, date: visit.date, visit, clocked: visit }))

function report(
  call: Call,
  whose: string,
  staff: Member[],
  input: read.Input<typeof exportFields>,
): Download {
  const { start_date, end_date, clock_type } = input
  // Dates written year first compare as text in calendar order.
  if (start_date > end_date) throw refuse('结束日期不能早于开始日期')
  // Both ends count: 366 days after 2024-01-01 is 2025-01-01, so 2024-12-31 is the last end
  // accepted. The time in the string makes it local; a bare date would be parsed as UTC.
  if (end_date >= day(daysFrom(new Date(`${start_date}T12:00`), LONGEST_DAYS)))
    throw refuse('一次最多导出一年的报表')

  // Without a clock_type both flags are true.
  const hasCommutes = clock_type !== ReportKind.outside
  const hasVisits = clock_type !== ReportKind.commute
  // Sorting within each person keeps his lines together. The sort is stable, so on one date
  // clockings stand before visits.
  const lines = attendanceOf(call, staff, [start_date, end_date]).flatMap(person =>
    [...(hasCommutes ? commuteLines(person) : []), ...(hasVisits ? visitLines(person) : [])].sort((a, b) =>
      a.date.localeCompare(b.date),
    ),
  )
  // Both readers are made once for the whole report, as each loads its data when created.
  const departmentsOf = departmentNames(call)
  const phoneOf = phoneReader(call)
  return spreadsheet<Line>(`${whose}打卡报表${start_date}至${end_date}`, lines, {
    姓名: ({ member }) => member.name,
    部门: ({ member }) => departmentsOf(member),
    日期: ({ date }) => date,
    星期: ({ date }) => weekdayInWords(date),
    类型: ({ slot }) => (slot ? commuteTypeNames[slot.type] : '外出'),
    打卡时间: ({ clocked }) => clocked?.time,
    ...(hasCommutes && {
      // Spreading false adds no columns. In a report with both sorts, a visit leaves these two
      // cells empty.
      规定时间: ({ slot }) => slot?.due_at,
      状态: ({ slot }) => slot && slotInWords(slot),
    }),
    打卡地点: ({ clocked }) => clocked?.place_name,
    详细地址: ({ clocked }) => clocked?.address,
    打卡设备: ({ clocked }) => clocked?.equipment_name,
    ...(hasVisits && {
      打卡标签: ({ visit }) => visit && visitName(call.db, visit.clock_tag_id),
      '客户/线索': ({ visit }) => visit?.obj_user_name,
      联系电话: ({ visit }) => visit && phoneOf(visit),
      备注: ({ visit }) => visit?.remark,
    }),
  })
}

export default (api: Api): void => {
  api.download('/manage/clock/stat/exportPersonal', lookingRights, exportFields, (input, call) =>
    report(call, call.member.name, [call.member], input),
  )

  api.download('/manage/clock/teamStat/exportTeam', lookingRights, teamFields, (input, call) =>
    report(call, '团队', teamMembers(call, input.department_id), input),
  )
}

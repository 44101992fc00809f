/*
 * Serves the monthly targets of people and departments: one's own, the team's, the table under a
 * department, saving, confirming, averages and the change log. Reads gather the stored targets of
 * a month and total them per indicator in `rowsOf`, while `save` turns sent values into kept ones
 * with `keptValue` and hands them to `setTarget`. Whom a user sees comes from `peopleInView`, whom
 * he may change from `ledPeople`, and the two sets can differ. Confirming a month through
 * `updateStatus` matters to `save` and to the detail call, which both ask `confirmedPeople`
 * whether a stored target is locked.
 */
import type { LogLine, PageData } from '../../src/store/records/common'
import type { MonthTarget, TargetMember, TargetRow } from '../../src/store/records/targets'
import { own, refuse, type Api, type Call } from '../frame/api'
import { latestFirst, mapPage, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { replyNumber } from '../model/entries'
import {
  colleague,
  departments,
  leadsDepartment,
  ledBy,
  namesOf,
  peopleIn,
  rootOf,
  teamOf,
  withSubdepartments,
  type Member,
} from '../model/organisation'
import { monthOf } from '../model/periods'
import { peopleInView, View, viewField } from '../model/scopes'
import { indicatorsOf, openIndicators, type Indicator } from '../model/target-indicators'
import {
  confirmedPeople,
  confirmMonth,
  setTarget,
  staffInMonth,
  targetChanges,
  targets,
  targetsInMonth,
  targetTotal,
  type Target,
} from '../model/targets'
import { indicatorFields, monthField, namedIndicator } from './targets/fields'

const right = 'target_manage_use'
/**
 * Row ids are user ids or department ids, so the two kinds can share a number and the type has to
 * tell them apart.
 */
const RowType = { person: 1, department: 2 } as const

const monthFields = { target_time: monthField }
const tableFields = { ...monthFields, pid: read.id().optional() }
const logFields = { data_type: viewField, page: paging.page, limit: paging.size }
const saveFields = {
  ...monthFields,
  id: read.id().optional(),
  user_id: read.id(),
  list: read
    .list(read.record({ ...indicatorFields, target_total: read.money().called('目标').or(0) }), 3)
    .required('请填写目标'),
}

/**
 * Gives one row per open indicator in the order of `open`, also when `some` is empty, so tables
 * keep the same rows for everyone. Totals are added up in the kept unit and converted once at the
 * end.
 */
const rowsOf = (open: Indicator[], some: Target[]): TargetRow[] =>
  open.map(indicator => ({
    ...indicator.head,
    target_total: replyNumber(targetTotal(some, indicator), indicator),
  }))

/**
 * Either a role above 0 or leading a department is enough. It opens the confirming of a month and
 * lifts the lock on one's own confirmed target.
 */
const isLeader = ({ db, member }: Call) => member.role > 0 || leadsDepartment(db, member)

/** The right to all data shows the whole company's targets, but only leaders change those of others. */
const ledPeople = ({ db, member }: Call) => teamOf(db, member, false)

function checkNotPast({ now }: Call, month: string): void {
  // Months are compared as text, which holds as long as both put the year first and pad the month:
  // '2024-09' sorts before '2024-10'. The current month still passes.
  if (month < monthOf(now)) throw refuse('不能修改之前目标')
}

/** Values are read in hundredths, as money is kept. */
function keptValue({ isMoney, head }: Indicator, hundredths: number): number {
  // A count has to be whole: 12 arrives as 1200, leaves no remainder and is kept as 12, while 12.5
  // arrives as 1250, leaves 50 and is refused. Money stays in hundredths.
  if (isMoney) return hundredths
  if (hundredths % 100) throw refuse(`${head.obj_name}应为整数`)
  return hundredths / 100
}

/**
 * Person, month, lock and values are checked in turn, and `setTarget` comes last, so a refusal at
 * any step leaves the stored target as it was.
 */
function save({ id, user_id, target_time: month, list }: read.Input<typeof saveFields>, call: Call): void {
  const { db, company } = call
  const person = colleague(db, company.id, user_id)
  if (!ledPeople(call).has(user_id)) throw refuse('只能制定自己和下属的目标')
  checkNotPast(call, month)
  const stored = targets(db).find({ company_id: company.id, user_id, month })
  // An id must be that of the target found for this person and month. One sent where nothing is
  // stored is refused too; without an id the stored target, if there is one, is simply changed.
  if (id && id !== stored?.id) throw refuse('目标与所选的月份或员工不符，请重新进入页面')
  const isLocked = stored && confirmedPeople(db, company.id, month).has(user_id)
  // The lock holds back just the person himself, and not if he is a leader. Changes to somebody
  // else's target have been settled by the check on `ledPeople` above.
  if (isLocked && user_id === call.user.id && !isLeader(call))
    throw refuse('当月目标已确定，若修改请联系店长')
  const open = openIndicators(db, company.id)
  // The keys are the very objects in `open`, so the look-up in the next step works by identity and
  // needs this same array. If two rows name one indicator, the later row counts.
  const sent = new Map(list.map(row => [namedIndicator(open, row), row.target_total]))
  // Goes through all open indicators and not just the sent ones: leaving one out sets it to 0 and
  // does not keep its former value.
  const wanted = open.map(indicator => [indicator, keptValue(indicator, sent.get(indicator) ?? 0)] as const)
  setTarget(call, person, month, wanted)
}

/** What stands directly under a department. At the top a manager finds his own departments, wherever they lie. */
function levelBelow(call: Call, pid: number | undefined, team: Member[]) {
  const { db, company, user, may } = call
  const all = departments(db).list({ company_id: company.id })
  const root = rootOf(db, company.id)
  const { id } = pid ? own(departments(db), pid, company, '部门不存在或已删除') : root
  // With the right to all data the view starts at the root, otherwise at each department the user
  // leads. Their subtrees may overlap, which the set below evens out.
  const tops = may('target_manage_data') ? [root.id] : ledBy(all, user.id)
  const visible = new Set(tops.flatMap(top => [...withSubdepartments(all, top)]))
  if (visible.has(id))
    return {
      below: all.filter(department => department.pid === id),
      staff: team.filter(({ department_ids }) => department_ids.includes(id)),
    }
  // For a manager whose departments lie deeper the root is not visible either, yet it is where he
  // enters, so it gets the special level below. Any other department outside his view is refused.
  if (id !== root.id) throw refuse('您没有权限查看该部门')
  // Shows the topmost visible departments: if he leads 5 and also 7, which lies under 5, just 5 is
  // listed, since 7 is found inside it. Team members in no visible department are listed here,
  // because no deeper level would show them.
  return {
    below: all.filter(department => visible.has(department.id) && !visible.has(department.pid)),
    staff: team.filter(({ department_ids }) => !department_ids.some(his => visible.has(his))),
  }
}

function teamInMonth(call: Call, month: string): Member[] {
  const team = peopleInView(call, 'target_manage', View.team)
  return staffInMonth(call.db, call.company.id, month).filter(({ user_id }) => team.has(user_id))
}

/**
 * Puts the departments first, by their `sort`, then the people who stand directly at this level.
 */
function memberTable({ target_time, pid }: read.Input<typeof tableFields>, call: Call): TargetMember[] {
  const { db, company, link } = call
  const { below, staff } = levelBelow(call, pid, teamInMonth(call, target_time))
  const open = openIndicators(db, company.id)
  const all = targetsInMonth(db, company.id, target_time)
  const led = ledPeople(call)
  const departmentRows = below
    .sort((a, b) => a.sort - b.sort)
    .map(({ id, name }) => {
      // A department's total draws on all targets of the month and not on the team in view. Its
      // row has no target of its own, hence the id 0.
      const inside = peopleIn(db, company.id, [id])
      const theirs = all.filter(({ user_id }) => inside.has(user_id))
      return { id, name, type: RowType.department, photo: '', data: { id: 0, list: rowsOf(open, theirs) } }
    })
  const staffRows = staff.map(({ user_id, name, picture }) => {
    const his = all.find(target => target.user_id === user_id)
    // A person without a target gets id 0 and an empty list, unlike a department, which gets its
    // rows even when nobody in it has one.
    const data = his ? { id: his.id, list: rowsOf(open, [his]) } : { id: 0, list: [] }
    const can_edit = Number(led.has(user_id))
    return { id: user_id, name, type: RowType.person, photo: link(picture), data, can_edit }
  })
  return [...departmentRows, ...staffRows]
}

export default (api: Api): void => {
  api.get(
    '/manage/target/mall/detail',
    right,
    monthFields,
    ({ target_time: month }, { db, company, user }): MonthTarget => {
      const his = targets(db).list({ company_id: company.id, user_id: user.id, month })
      // Who has no target yet may set a first one, also after the others' were confirmed.
      const isLocked = his.length > 0 && confirmedPeople(db, company.id, month).has(user.id)
      return {
        id: his[0]?.id ?? 0,
        status: Number(isLocked),
        list: rowsOf(openIndicators(db, company.id), his),
      }
    },
  )

  api.get(
    '/manage/target/mall/teamDetail',
    right,
    monthFields,
    ({ target_time: month }, call): MonthTarget => {
      const { db, company } = call
      const team = teamInMonth(call, month).map(({ user_id }) => user_id)
      const confirmed = confirmedPeople(db, company.id, month)
      const theirs = targetsInMonth(db, company.id, month).filter(({ user_id }) => team.includes(user_id))
      // A manager may see more people than he leads; his button is about those for whom he can confirm.
      const led = ledPeople(call)
      // Becomes 1 when nobody he leads is left unconfirmed: with 3, 4 and 5 in view, 3 and 4 led
      // and both confirmed, 5 does not matter. An empty team gives 1 as well.
      return {
        status: Number(team.every(user_id => confirmed.has(user_id) || !led.has(user_id))),
        list: rowsOf(openIndicators(db, company.id), theirs),
        can_edit: Number(isLeader(call)),
      }
    },
  )

  api.get('/manage/target/mall/getList', right, tableFields, memberTable)

  api.post('/manage/target/mall/addOrUpdate', right, saveFields, save)

  api.post('/manage/target/mall/updateStatus', right, monthFields, ({ target_time: month }, call) => {
    if (!isLeader(call)) throw refuse('只有管理员和部门主管可以确定团队目标')
    checkNotPast(call, month)
    // Covers everyone he leads, whether or not the table on screen showed them.
    confirmMonth(call, call.company.id, month, [...ledPeople(call)])
  })

  const averageFields = { ...monthFields, ...indicatorFields }
  api.get(
    '/manage/target/mall/getAverageInfo',
    right,
    averageFields,
    (input, { db, company }): { value: number } => {
      const indicator = namedIndicator(indicatorsOf(db, company.id), input)
      // Targets of 0 or without a value for this indicator are left out, so they don't pull the
      // mean down. The whole company counts here, not the user's view.
      const set = targetsInMonth(db, company.id, input.target_time).filter(
        ({ values }) => values[indicator.key],
      )
      // The mean is rounded in the kept unit: counts of 10, 20 and 25 give 55 / 3, so 18. Without
      // targets the answer is 0, as dividing by a length of 0 would give NaN.
      const mean = set.length ? Math.round(targetTotal(set, indicator) / set.length) : 0
      return { value: replyNumber(mean, indicator) }
    },
  )

  api.get('/manage/target/mall/getOperationLogList', right, logFields, (input, call): PageData<LogLine> => {
    const { db, company } = call
    const people = peopleInView(call, 'target_manage', input.data_type)
    // One change can concern several people; it is listed as soon as one of them is in view.
    const changes = targetChanges(db).list({ company_id: company.id }, ({ user_ids }) =>
      user_ids.some(user_id => people.has(user_id)),
    )
    const nameOf = namesOf(db, company.id)
    const page = paged(latestFirst(changes), { page: input.page, size: input.limit })
    return mapPage(page, ({ created_at, operator_id, lines }) => ({
      created_at,
      username: nameOf(operator_id),
      // The app parts the lines at commas.
      desc: lines.map(line => line.replaceAll(',', '，')).join(),
    }))
  })
}

/*
 * Serves the lists of approval runs: the filtered pages, the runs of one record, the workbench's
 * summary and the spreadsheet. A relation between a run and a user decides what belongs in a list,
 * and the same relations are used as tabs, as the default filter and in the report. Runs are
 * always searched within the caller's company, except for a single record's runs, where the
 * record's subject checks the viewer first. Pages and summary are sorted before they are cut.
 */
import type { ApprovalProgress, ApprovalRun } from '../../src/store/records/approvals'
import type { PageData } from '../../src/store/records/common'
import { ApprovalKind, ListSide, RunStatus } from '../../src/utils/approval-codes'
import { fromCents } from '../../src/utils/money'
import type { Api, Call } from '../frame/api'
import { spreadsheet } from '../frame/download'
import { latestFirst, mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { day, daysFrom } from '../frame/time'
import { awaitedIds, hasDecided, refusalOf, sentCopies } from '../model/approval-course'
import { runCard } from '../model/approval-replies'
import { subjects } from '../model/approval-subjects'
import { amountOf, approvalKindNames, runs, runsOf, runStatusNames } from '../model/approvals'
import type { Run } from '../model/approvals'
import { checkDepartments, namesOf, peopleIn } from '../model/organisation'
import { within } from '../model/periods'
import { readablePeople } from '../model/scopes'

type Relation = (run: Run, user_id: number) => boolean

const copiesFor = (run: Run, user_id: number) => sentCopies(run).filter(copy => copy.user_id === user_id)

const waitsFor: Relation = (run, user_id) => awaitedIds(run).includes(user_id)
const isCopiedTo: Relation = (run, user_id) => copiesFor(run, user_id).length > 0
const isSubmittedBy: Relation = (run, user_id) => run.applicant_id === user_id

/** The tabs of the runs that are addressed to the user. */
const tabs = { 1: waitsFor, 2: hasDecided, 3: isCopiedTo }
/**
 * Used when no tab is chosen: a run counts if it waits for the user, was decided by him or was
 * copied to him.
 */
const isAddressedTo: Relation = (run, user_id) => Object.values(tabs).some(holds => holds(run, user_id))

const side = read.oneOf(Object.values(ListSide)).or(ListSide.addressed)

/**
 * Some readers give more than the code sent: approve_status becomes the relation itself, and days
 * becomes a length, 1 giving 7 and 2 giving 30.
 */
const listFields = {
  ...paging,
  type: side,
  approve_status: read.entryOf(tabs).or(isAddressedTo),
  name: read.text(100),
  flow_id: read.id().optional(),
  user_id: read.ids(),
  status: read.oneOf(Object.values(RunStatus)).optional(),
  read_status: read.entryOf({ 1: true, 2: false }).optional(),
  days: read.entryOf({ 1: 7, 2: 30 }).optional(),
  create_at: read.period(),
}

const exportFields = { type: side, department_id: read.ids(), time: read.period() }

/**
 * Gives the runs that meet every filter sent, in no promised order; the route sorts and pages
 * them.
 */
function listedRuns(input: read.Input<typeof listFields>, { db, now, user, company }: Call): Run[] {
  const { days, read_status, user_id: applicant_ids } = input
  // On the submitted side the tab has no effect, even if one was sent.
  const isRelated = input.type === ListSide.submitted ? isSubmittedBy : input.approve_status
  // Today counts as one of the days, hence 1 - days: for 7 the period runs from six days ago to
  // today. A length given this way wins over create_at.
  const period: read.Period | undefined = days ? [day(daysFrom(now, 1 - days)), day(now)] : input.create_at
  const nameOf = namesOf(db, company.id)
  // With read_status, a run is unread as soon as one of the user's copies is. A run without a copy
  // for him counts as read, because every holds for an empty list.
  return runs(db).list(
    { company_id: company.id, template_id: input.flow_id, status: input.status },
    run =>
      isRelated(run, user.id) &&
      within(run.created_at, period) &&
      (!applicant_ids.length || applicant_ids.includes(run.applicant_id)) &&
      (read_status === undefined || copiesFor(run, user.id).every(copy => copy.read) === read_status) &&
      matches(input.name, run.title, nameOf(run.applicant_id), run.customer_name),
  )
}

/** Whether a person is in one of the departments or below it; everybody is when none is named. */
function departmentFilter(call: Call, department_ids: number[]): (user_id: number) => boolean {
  // Returning early matters: an empty list means no restriction, whereas the set built below would
  // let nobody through.
  if (!department_ids.length) return () => true
  checkDepartments(call, department_ids)
  // The set is built once and then asked for each run.
  const inside = peopleIn(call.db, call.company.id, department_ids)
  return user_id => inside.has(user_id)
}

export default (api: Api): void => {
  api.get('/manage/approve/run/getList', 'any member', listFields, (input, call): PageData<ApprovalRun> =>
    mapPage(paged(latestFirst(listedRuns(input, call)), input), runCard),
  )

  const recordFields = { type: read.oneOf(Object.values(ApprovalKind)), approve_id: read.id() }
  api.get(
    '/manage/approve/run/getLogList',
    'any member',
    recordFields,
    ({ type, approve_id }, call): ApprovalRun[] => {
      // This must come before the runs are read, since the next step filters by record only and
      // not by viewer.
      subjects[type].checkViewer(call, approve_id)
      return runsOf(call.db, type, approve_id).map(runCard)
    },
  )

  api.get(
    '/manage/approve/stat/getHomeInfo',
    'any member',
    {},
    (_, { db, user, company }): ApprovalProgress => {
      const nameOf = namesOf(db, company.id)
      // The whole list is needed for num, although only five entries are sent: with eight waiting
      // runs, num is 8 and list has the latest five.
      const waiting = latestFirst(runs(db).list({ company_id: company.id }, run => waitsFor(run, user.id)))
      return {
        num: waiting.length,
        list: waiting.slice(0, 5).map(({ kind, title, status, applicant_id, created_at }) => ({
          type_name: approvalKindNames[kind],
          title,
          status_name: runStatusNames[status],
          user_name: nameOf(applicant_id),
          created_at,
        })),
      }
    },
  )

  api.download(
    '/manage/approve/run/getExportList',
    'examine_use',
    exportFields,
    ({ type, department_id, time }, call) => {
      const { db, user, company } = call
      const seesAll = call.may('examine_data')
      const ofContracts = readablePeople(call, 'contract')
      // Gives access to the runs of others. Without examine_data there is none; with it, claims
      // are open whoever filed them, while the other kinds also need an applicant whose contracts
      // the caller may read.
      const isReadable = ({ kind, applicant_id }: Run) =>
        seesAll && (kind === ApprovalKind.claim || ofContracts.has(applicant_id))
      // Runs addressed to the user need no further right. The submitted side holds his own runs
      // and adds those he may read, so it is wider here than in getList.
      const isReported = (run: Run) =>
        type === ListSide.addressed
          ? isAddressedTo(run, user.id)
          : isSubmittedBy(run, user.id) || isReadable(run)
      const isInDepartment = departmentFilter(call, department_id)
      const found = runs(db).list(
        { company_id: company.id },
        run => isReported(run) && isInDepartment(run.applicant_id) && within(run.created_at, time),
      )
      const nameOf = namesOf(db, company.id)
      // The keys are the column headings, in this order, and each function fills its cell from a
      // run.
      return spreadsheet(type === ListSide.addressed ? '我审批的' : '已提交的审批', latestFirst(found), {
        审批编号: run => run.id,
        类型: run => approvalKindNames[run.kind],
        标题: run => run.title,
        申请人: run => nameOf(run.applicant_id),
        客户: run => run.customer_name,
        '金额（元）': run => fromCents(amountOf(run)),
        状态: run => runStatusNames[run.status],
        // Several people can be awaited at once; their names share one cell.
        当前审批人: run => awaitedIds(run).map(nameOf).join('、'),
        不通过原因: refusalOf,
        提交时间: run => run.created_at,
        完成时间: run => run.ended_at,
      })
    },
  )
}

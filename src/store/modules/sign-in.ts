/*
 * Provides the requests for clocking in at work and on visits, with their rules, statistics and
 * labels, for one person and for a team. A small shared state passes the picked person, the work
 * rule and the exported report between pages. Most actions just send; getCommuteDetail and
 * exportPersonal also write their reply into that state, and addOrUpdateCommuteRecord adds the
 * device model before it sends.
 */
import { reactive } from 'vue'
import { getSystemInfoSync } from '@/platform/system'
import type { Entry } from '@/utils/entry'
import { entry, get, post, type Payload } from '../call'
import type {
  ClockDay,
  ClockLabel,
  ClockMonth,
  CommuteClocking,
  CommuteMonth,
  CommuteRecord,
  CommuteRule,
  CommuteRuleToSave,
  ExportedReport,
  OutsideRecord,
  OutsideRule,
  OutsideRuleToSave,
  TeamClockDay,
  TeamClockRow,
  TodayClockStatus,
  VisitClocking,
  VisitedPerson,
  VisitMonth,
} from '../records/attendance'
import type { Named, PageData } from '../records/common'

/**
 * The objects start empty, so a page that reads them before anything is stored has to allow for
 * missing fields.
 */
const state = reactive({
  /** Whom the next visit is for, as picked on another page. */
  cluesOrClient: {} as Partial<VisitedPerson>,
  commuteDetail: {} as Partial<CommuteRule> | undefined,
  personalReport: {} as Partial<ExportedReport>,
  calendarHeight: '',
})

const mutations = {
  setCluesOrClient(person: Partial<VisitedPerson>) {
    state.cluesOrClient = person
  },
  // A picked person stays until this is called, and would otherwise be offered for the next visit
  // too.
  clearCluesOrClient() {
    state.cluesOrClient = {}
  },
  // The rule may be undefined, because a reply can come without data.
  setCommuteDetail(rule?: Partial<CommuteRule>) {
    state.commuteDetail = rule
  },
  setPersonalReport(report: ExportedReport) {
    state.personalReport = report
  },
  setCalendarHeight(height: string) {
    state.calendarHeight = height
  },
}

const readCommuteRule = get<CommuteRule>('/manage/clock/config/commuteDetail').send()
/**
 * Kept apart from the actions because its payload type demands equipmentName, which pages do not
 * supply; addOrUpdateCommuteRecord fills it in. The reply may carry an abnormal_type.
 */
const clock = entry<{ abnormal_type?: number }, CommuteClocking & { equipmentName: string }>(
  '/manage/clock/related/addOrUpdateCommuteRecord',
  '打卡记录',
).send(
  'type',
  'clockAt',
  'remark',
  'imagePaths',
  'longitude',
  'latitude',
  'address',
  'placeName',
  'equipmentName',
  'abnormalType',
  'positionType',
)
const exportPerson = get<ExportedReport>('/manage/clock/stat/exportPersonal').send(
  'clockType',
  'startDate',
  'endDate',
)

/**
 * Personal and team requests come in pairs that are easy to mix up: getStatPersonalDayList asks
 * the stat path with a date, getTeamStatPersonalDayList the teamStat path with a date and a
 * userId. The month lists differ in their counters as well, normal_count for a person and
 * normal_total for a team. The reply of exportTeam is not stored, unlike that of exportPersonal.
 */
const actions = {
  getReverseAddress: get<{ formatted_addresses: string; address: string }>(
    '/manage/clock/related/getReverseAddress',
  ).send('longitude', 'latitude'),
  getStatus: get<TodayClockStatus>('/manage/clock/related/getStatus').send(),
  async getCommuteDetail() {
    const reply = await readCommuteRule()
    // Looks at whether a reply came, not at its code, so reply.data replaces the former rule even
    // when it is undefined. Without a reply the former rule stays.
    if (reply) mutations.setCommuteDetail(reply.data)
    return reply
  },
  // The parameter entry hides the imported builder of that name; here it is the page's own Entry,
  // handed on unchanged.
  addOrUpdateCommuteRecord: (payload: CommuteClocking, entry: Entry) =>
    clock({ ...payload, equipmentName: getSystemInfoSync().model }, entry),
  statGoOutDetail: get<number>('/manage/clock/related/statGoOutDetail').send(),
  addOutsideRecord: entry<unknown, VisitClocking>(
    '/manage/clock/related/addOutsideRecord',
    '外出打卡记录',
  ).send(
    'clockAt',
    'remark',
    'imagePaths',
    'longitude',
    'latitude',
    'address',
    'placeName',
    'equipmentName',
    'objType',
    'objId',
    'objUserName',
    'objUserPhone',
    'clockTagId',
  ),
  getStatPersonalDayList: get<ClockDay>('/manage/clock/stat/statPersonalDayList').send('date'),
  getStatPersonalMonthList: get<ClockMonth<'normal_count' | 'abnormal_count'>>(
    '/manage/clock/stat/statPersonalMonthList',
  ).send('date', 'userId'),
  async exportPersonal(payload: Payload<'clockType' | 'startDate' | 'endDate'> = {}) {
    const reply = await exportPerson(payload)
    // Only code 0 replaces the stored report; after a failure the earlier one is still there, so a
    // page has to check the returned reply before it uses personalReport.
    if (reply?.code === 0) mutations.setPersonalReport(reply.data)
    return reply
  },
  getPersonalCommuteList: get<CommuteMonth>('/manage/clock/stat/getPersonalCommuteList').send(
    'month',
    'type',
  ),
  getClockLabelList: get<PageData<ClockLabel>>('/manage/clock/tag/getList').send('size', 'page'),
  getCommuteCardDetail: get<CommuteRecord>('/manage/clock/related/commuteDetail').send('id'),
  addOrEditClockLabel: entry('/manage/clock/tag/addOrUpdate', '标签列表').send('id', 'name'),

  getOutsideDetail: get<OutsideRule>('/manage/clock/config/outsideDetail').send(),
  changeOutsideDetail: post<unknown, OutsideRuleToSave>('/manage/clock/config/addOrUpdateOutside').send(
    'distance',
    'isUploadImage',
    'isTakeImage',
    'isSyncClue',
    'isSyncClient',
  ),
  changeCommuteDetail: post<unknown, CommuteRuleToSave>('/manage/clock/config/addOrUpdateCommute').send(
    'selectWeek',
    'onWorkTime',
    'offWorkTime',
    'onWorkStartTime',
    'onWorkEndTime',
    'offWorkStartTime',
    'offWorkEndTime',
    'breakType',
    'breakStartTime',
    'breakEndTime',
    'clockType',
    'longitude',
    'latitude',
    'address',
    'distance',
  ),
  getOutsideCardDetail: get<OutsideRecord>('/manage/clock/related/outsideDetail').send('id'),

  getStatTeamDayList: get<TeamClockDay>('/manage/clock/teamStat/statTeamDayList').send('date'),
  getTeamCommuteList: get<TeamClockRow[]>('/manage/clock/teamStat/getTeamCommuteList').send(
    'departmentId',
    'type',
    'date',
    'month',
  ),
  getTeamOutsideList: get<PageData<TeamClockRow>>('/manage/clock/teamStat/getTeamOutsideList').send(
    'departmentId',
    'clockTagId',
    'date',
    'month',
    'size',
    'page',
  ),
  getClockTagList: get<Named[]>('/manage/clock/tag/getNoPageList').send(),
  getStatTeamMonthList: get<ClockMonth<'normal_total' | 'abnormal_total'>>(
    '/manage/clock/teamStat/statTeamMonthList',
  ).send('date'),
  getPersonalOutsideList: get<VisitMonth>('/manage/clock/teamStat/getPersonalOutsideList').send(
    'userId',
    'clockTagId',
    'month',
  ),
  getTeamPersonalCommuteList: get<CommuteMonth>('/manage/clock/teamStat/getPersonalCommuteList').send(
    'month',
    'userId',
    'type',
  ),
  getTeamStatPersonalDayList: get<ClockDay>('/manage/clock/teamStat/statPersonalDayList').send(
    'date',
    'userId',
  ),
  exportTeam: get('/manage/clock/teamStat/exportTeam').send(
    'clockType',
    'startDate',
    'endDate',
    'departmentId',
  ),
}

export default { state, mutations, actions }

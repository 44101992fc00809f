/*
 * Keeps a company's attendance settings: the shift, the rule for outside visits and the tags that
 * visits carry. A new company starts with the usual shift and five tags, so the reading routes
 * have something to show before anyone saves. A submitted shift passes the field readers and then
 * checkShift before it is stored, and commuteRule turns the stored form into the one the client
 * gets. The switches of the outside rule take effect when a visit is added.
 */
import type { ClockLabel, CommuteRule, OutsideRule } from '../../src/store/records/attendance'
import type { Named } from '../../src/store/records/common'
import { PlaceBinding, radiusCodes, RuleSwitch } from '../../src/utils/attendance-codes'
import { saveRefusal } from '../../src/utils/commute-times'
import { refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { clockTags, visits } from '../model/clock-records'
import {
  currentShift,
  outsideRuleOf,
  saveOutsideRule,
  saveShift,
  usualShift,
  type Shift,
} from '../model/clock-rules'

/**
 * Reading the settings takes this list of rights, while each change asks for workon_setting.
 */
const anyRight = ['workon_use', 'workon_data', 'workon_setting'] as const

const usualTags = ['拜访客户', '上门量房', '扫楼', '送货安装', '售后回访']

const ruleSwitch = read.oneOf(Object.values(RuleSwitch))
/**
 * Shared by the shift and the outside rule. The value is a code out of radiusCodes, not a length,
 * and falls back to code 1.
 */
const radius = read.oneOf(radiusCodes).called('距离').or(1)

/**
 * A weekday sent twice is kept once, but the limit of 7 applies to the list as sent. Missing
 * coordinates become 0, which checkShift relies on to notice that no place was picked.
 */
const shiftFields = {
  select_week: read.list(read.whole(0, 6).called('星期'), 7).map(days => [...new Set(days)]),
  on_work_time: read.timeOfDay().required('请设置上班时间'),
  on_work_start_time: read.timeOfDay(),
  on_work_end_time: read.timeOfDay(),
  off_work_time: read.timeOfDay().required('请设置下班时间'),
  off_work_start_time: read.timeOfDay(),
  off_work_end_time: read.timeOfDay(),
  break_type: ruleSwitch,
  break_start_time: read.timeOfDay(),
  break_end_time: read.timeOfDay(),
  clock_type: read.oneOf(Object.values(PlaceBinding)),
  longitude: read.decimal(-180, 180).or(0),
  latitude: read.decimal(-90, 90).or(0),
  address: read.text(200).called('位置'),
  distance: radius,
}

const outsideFields = {
  distance: radius,
  is_upload_image: ruleSwitch,
  is_take_image: ruleSwitch,
  is_sync_clue: ruleSwitch,
  is_sync_client: ruleSwitch,
}

/**
 * Throws at the first rule that is broken. A shift bound to a place is refused when both
 * coordinates are 0; a single 0 passes, as a point on the equator has one.
 */
function checkShift(shift: Shift): void {
  const refusal = saveRefusal(shift)
  if (refusal) throw refuse(refusal)
  // With any of these nobody could clock without a fault.
  if (shift.clock_type === PlaceBinding.bound && !shift.latitude && !shift.longitude)
    throw refuse('请选择打卡位置')
  const { on_work_time, on_work_end_time, off_work_time, off_work_end_time } = shift
  // Times are compared as text, which needs two-digit hours: "9:00" would sort after "10:00". An
  // empty start sorts before any time, so an unset limit passes without a test of its own.
  if (shift.on_work_start_time > on_work_time) throw refuse('上班可打卡开始时间不能大于上班时间')
  // An empty end would also sort before the work time and be refused here, hence the test that it
  // is set. With work at 09:00, an end of 08:50 is refused and an empty one passes.
  if (on_work_end_time && on_work_end_time < on_work_time) throw refuse('上班可打卡结束时间不能小于上班时间')
  if (shift.off_work_start_time > off_work_time) throw refuse('下班可打卡开始时间不能大于下班时间')
  if (off_work_end_time && off_work_end_time < off_work_time)
    throw refuse('下班可打卡结束时间不能小于下班时间')
}

/**
 * Turns "09:00" into "09:00:00", and leaves an unset time empty instead of making it ":00".
 */
const withSeconds = (time: string) => time && `${time}:00`

/**
 * Replies differ from what is submitted: the weekdays go out as one string, [1, 2, 3] as "1,2,3",
 * and the times with seconds. The spread comes first so that these fields replace the stored ones.
 */
const commuteRule = (shift: Shift): CommuteRule => ({
  ...shift,
  select_week: shift.select_week.join(),
  on_work_time: withSeconds(shift.on_work_time),
  on_work_start_time: withSeconds(shift.on_work_start_time),
  on_work_end_time: withSeconds(shift.on_work_end_time),
  off_work_time: withSeconds(shift.off_work_time),
  off_work_start_time: withSeconds(shift.off_work_start_time),
  off_work_end_time: withSeconds(shift.off_work_end_time),
  break_start_time: withSeconds(shift.break_start_time),
  break_end_time: withSeconds(shift.break_end_time),
})

export default (api: Api): void => {
  api.onNewCompany(({ db, now, company }) => {
    saveShift(db, company.id, usualShift, now)
    for (const name of usualTags) clockTags(db).insert({ company_id: company.id, name })
  })

  api.get('/manage/clock/config/commuteDetail', anyRight, {}, (_, { db, company, now }) =>
    commuteRule(currentShift(db, company.id, now)),
  )

  // The check must come before the save, as saveShift is handed the shift just as it was read. The
  // present time goes along with it, and currentShift asks for the time again when reading.
  api.post('/manage/clock/config/addOrUpdateCommute', 'workon_setting', shiftFields, (shift, call) => {
    checkShift(shift)
    saveShift(call.db, call.company.id, shift, call.now)
  })

  api.get('/manage/clock/config/outsideDetail', anyRight, {}, (_, { db, company }): OutsideRule =>
    outsideRuleOf(db, company.id),
  )

  api.post(
    '/manage/clock/config/addOrUpdateOutside',
    'workon_setting',
    outsideFields,
    (rule, { db, company }) => saveOutsideRule(db, company.id, rule),
  )

  simpleRecords(api, {
    rows: clockTags,
    title: '标签',
    needs: { view: anyRight, change: 'workon_setting' },
    calls: { list: '/manage/clock/tag/getList', save: '/manage/clock/tag/addOrUpdate' },
    maxNameLength: 20,
    // A new tag needs no values beyond what the shared record routes supply. In the list each tag
    // is shown with the number of its company's visits that carry it, counted anew for every
    // reply.
    blank: () => ({}),
    show: (tag, { db }): ClockLabel => ({
      ...tag,
      count: visits(db).list({ company_id: tag.company_id, clock_tag_id: tag.id }).length,
    }),
  })

  api.get('/manage/clock/tag/getNoPageList', anyRight, {}, (_, { db, company }): Named[] =>
    clockTags(db)
      .list({ company_id: company.id })
      .map(({ id, name }) => ({ id, name })),
  )
}

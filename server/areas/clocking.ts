/*
 * Answers the clocking requests: the user's standing today, saving a commute or an outside visit,
 * counting the day's visits, and the details of one record. Both ways of saving read a common set
 * of fields and replace the clock_at that was sent by what trustedMoment makes of it and the
 * server's time, before the model gets the record. Both detail routes fetch the record by way of
 * own with the caller's company, and shownRecord builds the part of the reply that they share.
 */
import type { CommuteRecord, OutsideRecord, TodayClockStatus } from '../../src/store/records/attendance'
import { Abnormality, CommuteType, VisitedType } from '../../src/utils/attendance-codes'
import { own, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { clockTags, commutes, visits, type ClockRow } from '../model/clock-records'
import { clockOnOrOff, faultsOf, standingNow, trustedMoment } from '../model/clocking'
import { lookingRights, visibleMember } from './attendance/access'
import { addVisit, phoneReader } from './attendance/visits'

const clockFields = {
  clock_at: read.dateTime(),
  longitude: read.decimal(-180, 180).or(0),
  latitude: read.decimal(-90, 90).or(0),
  address: read.text(200).called('地址'),
  place_name: read.text(200).called('位置'),
  equipment_name: read.text(200).called('设备'),
  remark: read.text(100).called('备注'),
  image_paths: read.storedPaths(9).called('图片'),
}

const commuteFields = { ...clockFields, type: read.oneOf(Object.values(CommuteType)) }

/**
 * The spread must come first: the required remark below then replaces the plain one from
 * clockFields. Placed last, the spread would bring the plain one back.
 */
const visitFields = {
  ...clockFields,
  remark: clockFields.remark.required('请添加打卡备注'),
  obj_type: read.oneOf(Object.values(VisitedType)).required('请选择客户/线索'),
  obj_id: read.id().required('请选择客户/线索'),
  clock_tag_id: read.id().or(0),
}

/** What both kinds of records show, if the user may see their owner's. */
function shownRecord(call: Call, row: ClockRow): Omit<CommuteRecord, 'type'> {
  const { date, time, place_name, address, longitude, latitude, equipment_name, remark } = row
  return {
    username: visibleMember(call, row.user_id).name,
    clock_at: `${date} ${time}`,
    place_name,
    address,
    longitude,
    latitude,
    equipment_name,
    remark,
    image_url: row.image_paths.map(call.link),
  }
}

export default (api: Api): void => {
  api.get('/manage/clock/related/getStatus', 'workon_use', {}, (_, call): TodayClockStatus => {
    const { status, off } = standingNow(call)
    // The reply's date carries the time of off, or an empty string when standingNow gives no off.
    return { status, date: off?.time ?? '' }
  })

  api.post('/manage/clock/related/addOrUpdateCommuteRecord', 'workon_use', commuteFields, (input, call) => {
    // clock_at is split from the rest so that the model receives only the moment worked out by
    // trustedMoment.
    const { type, clock_at, ...clocked } = input
    const commute = clockOnOrOff(call, type, { ...clocked, ...trustedMoment(clock_at, call.now) })
    // A wrong place is passed over, so a commute with that fault alone answers 0, as one without
    // faults does. Otherwise the first remaining fault is reported.
    const unpunctual = faultsOf(commute).find(({ abnormality }) => abnormality !== Abnormality.wrongPlace)
    return { abnormal_type: unpunctual?.abnormality ?? 0 }
  })

  api.get(
    '/manage/clock/related/statGoOutDetail',
    'workon_use',
    {},
    (_, { db, company, user, now }) =>
      visits(db).list({ company_id: company.id, user_id: user.id, date: day(now) }).length,
  )

  api.post(
    '/manage/clock/related/addOutsideRecord',
    'workon_use',
    visitFields,
    ({ clock_at, ...visit }, call) => addVisit(call, { ...visit, ...trustedMoment(clock_at, call.now) }),
  )

  api.get(
    '/manage/clock/related/commuteDetail',
    lookingRights,
    { id: read.id() },
    ({ id }, call): CommuteRecord => {
      const commute = own(commutes(call.db), id, call.company)
      return { ...shownRecord(call, commute), type: commute.type }
    },
  )

  api.get(
    '/manage/clock/related/outsideDetail',
    lookingRights,
    { id: read.id() },
    ({ id }, call): OutsideRecord => {
      const visit = own(visits(call.db), id, call.company)
      const { obj_type, obj_id, obj_user_name } = visit
      // clock_tag_id falls back to 0 in visitFields, so a visit need not have a tag; clock_tag is
      // left undefined when none is found.
      const tag = clockTags(call.db).get(visit.clock_tag_id)
      const visited = { obj_type, obj_id, obj_user_name, obj_user_phone: phoneReader(call)(visit) }
      return { ...shownRecord(call, visit), ...visited, clock_tag: tag && { name: tag.name } }
    },
  )
}

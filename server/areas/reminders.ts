/*
 * Lets users set reminders for a lead, a customer or a contract, and lists and counts them. A
 * reminder belongs to one user within one company, and each call looks only at those of the asking
 * user. Saving goes through the right for that kind of subject, then access to the subject itself,
 * then the time, before anything is written. Times are kept as texts in the form that stamp gives,
 * which sort and compare in the order of time.
 */
import type { PageData } from '../../src/store/records/common'
import type { Reminder } from '../../src/store/records/home'
import { checkRight, refuse, type Api } from '../frame/api'
import { paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { daysFrom, stamp } from '../frame/time'
import { workableClue } from '../model/clue-access'
import { permittedContract, permittedCustomer } from '../model/customer-access'
import { appointments, reminders, ReminderType } from '../model/reminders'

const typeField = read.oneOf(Object.values(ReminderType))

/** The app names the midnight that ends a day "24:00". */
function timeOf(sent: string): string {
  // "2026-05-06 24:00" is read as "2026-05-06", the start of that day, and then moved on by one
  // day to "2026-05-07 00:00:00". Any other time is returned as it was read. The T makes Date take
  // the text as local time.
  const midnight = / 24:00(:00)?$/
  const time = read.dateTime().called('提醒时间').read(sent.replace(midnight, ''), 'remind_at')
  return midnight.test(sent) ? stamp(daysFrom(new Date(time.replace(' ', 'T')), 1)) : time
}

const saveFields = {
  id: read.id().optional(),
  type: typeField,
  obj_id: read.id(),
  title: read.text(100).called('标题').required(),
  remind_at: read.text(20).required('请选择提醒时间'),
  remark: read.text(500).called('备注'),
}

/**
 * The type of a reminder picks both the right that is needed and the check of the subject, so a
 * new type needs an entry here.
 */
const subjects = {
  [ReminderType.clue]: { right: 'clue_use', check: workableClue },
  [ReminderType.customer]: { right: 'customer_use', check: permittedCustomer },
  [ReminderType.contract]: { right: 'contract_use', check: permittedContract },
} as const

export default (api: Api): void => {
  api.get('/manage/basic/aptRemind/getPersonStat', 'any member', {}, (_, { db, user, company, now }) => ({
    valid_num: reminders(db, user.id, company.id, now).length,
  }))

  // What comes next stands first, what has passed follows, the latest first.
  api.get(
    '/manage/basic/aptRemind/getPageList',
    'any member',
    { ...paging, type: typeField.optional() },
    (query, { db, user, company, now }): PageData<Reminder> => {
      const mine = appointments(db).list({ user_id: user.id, company_id: company.id, type: query.type })
      const all = sorted(mine, ({ remind_at }) => remind_at, 'asc')
      const passed = all.filter(({ remind_at }) => remind_at <= stamp(now))
      // As all is sorted by time, the passed ones are its first part. With 9, 11, 14 and 16
      // o'clock at noon, the list becomes 14, 16, 11, 9.
      return paged([...all.slice(passed.length), ...passed.reverse()], query)
    },
  )

  api.post('/manage/basic/aptRemind/addOrUpdate', 'any member', saveFields, ({ id, ...input }, call) => {
    const { db, user, company, now } = call
    const { right, check } = subjects[input.type]
    checkRight(call, right)
    check(call, input.obj_id)
    const remind_at = timeOf(input.remind_at)
    // Compared after the conversion, so today's "24:00" is still ahead. A time equal to now is
    // refused too.
    if (remind_at <= stamp(now)) throw refuse('提醒时间已过，请重新选择')
    const whose = { company_id: company.id, user_id: user.id }
    // An edit sets told back to false, so a reminder that was already announced counts as untold
    // at its new time.
    const content = { ...input, ...whose, remind_at, told: false }
    if (!id) return { id: appointments(db).insert(content).id }
    // Found only with the user's own company and id, so nobody can change another's reminder by
    // its number.
    if (!appointments(db).find({ id, ...whose })) throw refuse('提醒不存在')
    appointments(db).update(id, content)
    return { id }
  })
}

import type { PageData } from '../../src/store/records/common'
import type { Reminder } from '../../src/store/records/home'
import type { Api } from '../frame/api'
import { paged } from '../frame/pages'
import { num } from '../frame/params'
import { stamp } from '../frame/time'
import { appointments, reminders } from '../model/reminders'

const path = '/manage/basic/aptRemind'

export default (api: Api): void => {
  api.get(`${path}/getPersonStat`, (_, { db, user, company, now }) => ({
    valid_num: reminders(db, user.id, company.id, now).length,
  }))

  // What comes next stands first, what has passed follows, the latest first.
  api.get(`${path}/getPageList`, (params, { db, user, company, now }): PageData<Reminder> => {
    const match = { user_id: user.id, company_id: company.id, type: num(params.type) || undefined }
    const all = appointments(db)
      .list(match)
      .sort((a, b) => a.remind_at.localeCompare(b.remind_at))
    const passed = all.filter(({ remind_at }) => remind_at <= stamp(now))
    return paged([...all.slice(passed.length), ...passed.reverse()], params)
  })
}

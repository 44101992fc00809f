import type { TargetSpeedItem } from '../../src/store/records/targets'
import { refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { viewsOf } from '../model/organisation'
import { percent } from '../model/percent'
import { targets } from '../model/targets'

// `data_type` 1 asks for the user's own targets, 2 for those of the team.
const speedFields = { data_type: read.oneOf([1, 2]).or(1), stat_time: read.month().required() }

export default (api: Api): void => {
  api.get('/manage/target/stat/getSpeedList', 'any member', speedFields, (input, call): TargetSpeedItem[] => {
    const { db, user, company, member, may } = call
    const isTeam = input.data_type === 2
    if (isTeam && !viewsOf(db, member, may('target_manage_data')).includes('team'))
      throw refuse('您没有权限查看团队目标')
    return targets(db)
      .list({ company_id: company.id, user_id: isTeam ? 0 : user.id, month: input.stat_time })
      .map(({ obj_name, total, target_total, unit }, place) => ({
        obj_name,
        total,
        target_total,
        percent: percent(total, target_total),
        unit,
        rank: place + 1,
      }))
  })
}

import type { TargetSpeedItem } from '../../src/store/records/targets'
import { refuse, type Api } from '../frame/api'
import { num, text } from '../frame/params'
import { viewsOf } from '../model/organisation'
import { percent } from '../model/percent'
import { targets } from '../model/targets'

export default (api: Api): void => {
  // `data_type` 1 asks for the user's own targets, 2 for those of the team.
  api.get(
    '/manage/target/stat/getSpeedList',
    (params, { db, user, company, member, may }): TargetSpeedItem[] => {
      const isTeam = num(params.data_type) === 2
      if (isTeam && !viewsOf(db, member, may('target_manage_data')).includes('team'))
        throw refuse('您没有权限查看团队目标')
      return targets(db)
        .list({
          company_id: company.id,
          user_id: isTeam ? 0 : user.id,
          month: text(params.stat_time),
        })
        .map(({ obj_name, total, target_total, unit }, place) => ({
          obj_name,
          total,
          target_total,
          percent: percent(total, target_total),
          unit,
          rank: place + 1,
        }))
    },
  )
}

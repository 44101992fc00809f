import type { TargetSpeedItem } from '../../src/store/records/targets'
import type { Api } from '../frame/api'
import { num, text } from '../frame/params'
import { percent } from '../model/percent'
import { targets } from '../model/targets'

export default (api: Api): void => {
  // `data_type` 1 asks for the user's own targets, 2 for those of the team.
  api.get('/manage/target/stat/getSpeedList', (params, { db, user, company }): TargetSpeedItem[] =>
    targets(db)
      .list({
        company_id: company.id,
        user_id: num(params.data_type) === 2 ? 0 : user.id,
        month: text(params.stat_time),
      })
      .map(({ obj_name, total, target_total, unit }, place) => ({
        obj_name,
        total,
        target_total,
        percent: percent(total, target_total),
        unit,
        rank: place + 1,
      })),
  )
}

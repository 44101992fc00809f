import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { peopleIn, teamOf, viewsOf } from '../model/organisation'
import { percent } from '../model/percent'
import { inPeriod, periodFields } from '../model/periods'

const viewFields = {
  module_type: read.oneOf(['clue', 'customer', 'task_integral', 'target_manage', 'workon']),
}

const briefFields = {
  user_ids: read.ids(),
  dept_ids: read.ids(),
  ...periodFields,
}

export default (api: Api): void => {
  api.get('/manage/basic/stat/getPrivilegeMenu', 'any member', viewFields, ({ module_type }, call) =>
    viewsOf(call.db, call.member, call.may(`${module_type}_data`)),
  )

  api.get('/manage/basic/stat/getDealAnalyseBrief', 'any member', briefFields, (input, call) => {
    const { db, company, member, now, may } = call
    const seen = teamOf(db, member, may('clue_data'))
    const inside = peopleIn(db, company.id, input.dept_ids)
    const chosen = new Set([...input.user_ids, ...inside])
    const everybody = !input.user_ids.length && !input.dept_ids.length
    const counts = (user_id: number) => seen.has(user_id) && (everybody || chosen.has(user_id))
    const received = clues(db).list({ company_id: company.id }, clue =>
      counts(clue.follower_id || clue.creator_id),
    )
    const won = customers(db).list({ company_id: company.id }, ({ follow_id }) => counts(follow_id))
    const brief = (isCounted: (time: string) => boolean) => {
      const clue_num = received.filter(({ created_at }) => isCounted(created_at)).length
      const client_num = won.filter(({ created_at }) => isCounted(created_at)).length
      return { clue_num, client_num, conversion_rate: `${percent(client_num, clue_num)}%` }
    }
    return {
      common: brief(inPeriod(input, now)),
      accumulate: brief(() => true),
    }
  })
}

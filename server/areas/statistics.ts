import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { departments, staffOf, teamOf, viewsOf, withSubdepartments } from '../model/organisation'
import { percent } from '../model/percent'
import { periodOf, within } from '../model/periods'

const viewFields = {
  module_type: read.oneOf(['clue', 'customer', 'task_integral', 'target_manage', 'workon']),
}

const briefFields = {
  user_ids: read.ids(),
  dept_ids: read.ids(),
  time_type: read.whole(1, 12).or(0),
  time_range: read.period(),
}

export default (api: Api): void => {
  api.get('/manage/basic/stat/getPrivilegeMenu', 'any member', viewFields, ({ module_type }, call) =>
    viewsOf(call.db, call.member, call.may(`${module_type}_data`)),
  )

  api.get('/manage/basic/stat/getDealAnalyseBrief', 'any member', briefFields, (input, call) => {
    const { db, company, member, now, may } = call
    const seen = teamOf(db, member, may('clue_data'))
    const all = departments(db).list({ company_id: company.id })
    const below = input.dept_ids.flatMap(id => [...withSubdepartments(all, id)])
    const inside = staffOf(db, company.id)
      .filter(({ department_ids }) => department_ids.some(id => below.includes(id)))
      .map(({ user_id }) => user_id)
    const chosen = new Set([...input.user_ids, ...inside])
    const everybody = !input.user_ids.length && !input.dept_ids.length
    const counts = (user_id: number) => seen.has(user_id) && (everybody || chosen.has(user_id))
    const received = clues(db).list({ company_id: company.id }, clue =>
      counts(clue.follower_id || clue.creator_id),
    )
    const won = customers(db).list({ company_id: company.id }, ({ follow_id }) => counts(follow_id))
    const brief = (period?: [string, string]) => {
      const clue_num = received.filter(({ created_at }) => within(created_at, period)).length
      const client_num = won.filter(({ created_at }) => within(created_at, period)).length
      return { clue_num, client_num, conversion_rate: `${percent(client_num, clue_num)}%` }
    }
    return {
      common: brief(input.time_range ?? periodOf(input.time_type, '', now)),
      accumulate: brief(),
    }
  })
}

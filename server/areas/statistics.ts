import type { Right } from '../../src/store/records/rights'
import type { Api } from '../frame/api'
import { ids, num, text } from '../frame/params'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { departments, staffOf, teamOf, viewsOf, withSubdepartments } from '../model/organisation'
import { percent } from '../model/percent'
import { periodOf, within } from '../model/periods'

export default (api: Api): void => {
  api.get('/manage/basic/stat/getPrivilegeMenu', ({ module_type }, { db, member, may }) =>
    viewsOf(db, member, may(`${text(module_type)}_data` as Right)),
  )

  api.get('/manage/basic/stat/getDealAnalyseBrief', (params, { db, company, member, now, may }) => {
    const seen = teamOf(db, member, may('clue_data'))
    const all = departments(db).list({ company_id: company.id })
    const below = ids(params.dept_ids).flatMap(id => [...withSubdepartments(all, id)])
    const inside = staffOf(db, company.id)
      .filter(({ department_ids }) => department_ids.some(id => below.includes(id)))
      .map(({ user_id }) => user_id)
    const chosen = new Set([...ids(params.user_ids), ...inside])
    const everybody = !params.user_ids && !params.dept_ids
    const counts = (user_id: number) => seen.has(user_id) && (everybody || chosen.has(user_id))
    const given = clues(db).list({ company_id: company.id }, clue =>
      counts(clue.follower_id || clue.creator_id),
    )
    const won = customers(db).list({ company_id: company.id }, ({ follow_id }) => counts(follow_id))
    const brief = (period?: [string, string]) => {
      const clue_num = given.filter(({ created_at }) => within(created_at, period)).length
      const client_num = won.filter(({ created_at }) => within(created_at, period)).length
      return { clue_num, client_num, conversion_rate: `${percent(client_num, clue_num)}%` }
    }
    return {
      common: brief(periodOf(num(params.time_type), text(params.time_range), now)),
      accumulate: brief(),
    }
  })
}

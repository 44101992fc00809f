/*
 * Answers the workbench's GET calls about rights, targets, deals and approvals. Each handler lists
 * rows of the caller's own company and computes its figures on request, storing nothing. Rights
 * narrow the rows before anything is counted, so the numbers are already limited to what the
 * caller may see. The handlers share no state beyond the database they are given.
 */
import type { ApprovalProgress } from '../../src/store/records/approvals'
import type { TargetSpeedItem } from '../../src/store/records/targets'
import type { Api } from '../frame/api'
import { ids, num, text } from '../frame/params'
import { approvals, approvalStatuses, approvalTypes } from '../model/approvals'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { departments, ledBy, namesOf, staffOf, teamOf, withSubdepartments } from '../model/organisation'
import { periodOf, within } from '../model/periods'
import { targets } from '../model/targets'

/**
 * Scaling by 10,000 before rounding keeps two decimals: 1 of 3 becomes 3333 and then 33.33. A
 * whole of 0 gives 0 instead of NaN or Infinity, and results above 100 are not capped.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 10_000) / 100 : 0)

export default (api: Api): void => {
  // Which figures the user may see: his own, his team's, and every region's.
  api.get('/manage/basic/stat/getPrivilegeMenu', ({ module_type }, { db, user, company, member, may }) => {
    // Leading one department is enough for the team view; anyone else needs the right built from
    // the module, so `clue` asks for `clue_data`.
    const leads = ledBy(departments(db).list({ company_id: company.id }), user.id).length > 0
    const team = leads || may(`${text(module_type)}_data`)
    return ['person', ...(team ? ['team'] : []), ...(member.role > 0 ? ['region'] : [])]
  })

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

  api.get('/manage/basic/stat/getDealAnalyseBrief', (params, { db, company, member, now, may }) => {
    const seen = teamOf(db, member, may('clue_data'))
    const all = departments(db).list({ company_id: company.id })
    // Choosing a department takes in those below it. Overlapping choices repeat ids here, which
    // does no harm because the list only serves `includes`.
    const below = ids(params.dept_ids).flatMap(id => [...withSubdepartments(all, id)])
    const inside = staffOf(db, company.id)
      .filter(({ department_ids }) => department_ids.some(id => below.includes(id)))
      .map(({ user_id }) => user_id)
    const chosen = new Set([...ids(params.user_ids), ...inside])
    // Looks at the raw parameters, so a department without staff counts nobody rather than
    // everybody.
    const everybody = !params.user_ids && !params.dept_ids
    // Being chosen never widens the view: a user outside `seen` is dropped even when named.
    const counts = (user_id: number) => seen.has(user_id) && (everybody || chosen.has(user_id))
    // A lead without a follower, whose `follower_id` is 0, counts for its creator.
    const given = clues(db).list({ company_id: company.id }, clue =>
      counts(clue.follower_id || clue.creator_id),
    )
    const won = customers(db).list({ company_id: company.id }, ({ follow_id }) => counts(follow_id))
    const brief = (period?: [string, string]) => {
      const clue_num = given.filter(({ created_at }) => within(created_at, period)).length
      // Both counts go by their own creation date, so the rate can pass 100: 3 customers against 2
      // leads give 150%.
      const client_num = won.filter(({ created_at }) => within(created_at, period)).length
      return { clue_num, client_num, conversion_rate: `${percent(client_num, clue_num)}%` }
    }
    return {
      common: brief(periodOf(num(params.time_type), text(params.time_range), now)),
      accumulate: brief(),
    }
  })

  // The approvals that wait for the user.
  api.get('/manage/approve/stat/getHomeInfo', (_, { db, user, company }): ApprovalProgress => {
    const nameOf = namesOf(db, company.id)
    const waiting = approvals(db)
      .list({ company_id: company.id }, ({ waiting_user_ids }) => waiting_user_ids.includes(user.id))
      .sort((a, b) => b.created_at.localeCompare(a.created_at))
    return {
      num: waiting.length,
      list: waiting.map(({ type, title, status, user_id, created_at }) => ({
        type_name: approvalTypes[type] ?? '',
        title,
        status_name: approvalStatuses[status] ?? '',
        user_name: nameOf(user_id),
        created_at,
      })),
    }
  })
}

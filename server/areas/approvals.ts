import type { ApprovalProgress } from '../../src/store/records/approvals'
import type { Api } from '../frame/api'
import { awaitedIds } from '../model/approval-course'
import { kindNames, runs, runStatusNames } from '../model/approvals'
import { namesOf } from '../model/organisation'

export default (api: Api): void => {
  api.get('/manage/approve/stat/getHomeInfo', (_, { db, user, company }): ApprovalProgress => {
    const nameOf = namesOf(db, company.id)
    const waiting = runs(db)
      .list({ company_id: company.id }, run => awaitedIds(run).includes(user.id))
      .sort((a, b) => b.created_at.localeCompare(a.created_at))
    return {
      num: waiting.length,
      list: waiting.map(({ kind, title, status, applicant_id, created_at }) => ({
        type_name: kindNames[kind],
        title,
        status_name: runStatusNames[status],
        user_name: nameOf(applicant_id),
        created_at,
      })),
    }
  })
}

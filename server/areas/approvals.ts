import type { ApprovalProgress } from '../../src/store/records/approvals'
import type { Api } from '../frame/api'
import { approvals, approvalStatuses, approvalTypes } from '../model/approvals'
import { namesOf } from '../model/organisation'

export default (api: Api): void => {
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

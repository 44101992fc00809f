import type { CustomerRecord } from '../../src/store/records/customers'
import type { Api } from '../frame/api'
import { mapPage, matches, paged } from '../frame/pages'
import { num } from '../frame/params'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { teamOf } from '../model/organisation'
import { remindedOf } from '../model/reminders'

export default (api: Api): void => {
  // `data_type` 1 lists the user's own customers, 2 those of his team.
  api.get('/manage/customer/mall/getList', { right: 'customer_use' }, (params, call) => {
    const { db, user, company, member, now, may } = call
    const seen = num(params.data_type) === 2 ? teamOf(db, member, may('customer_data')) : new Set([user.id])
    const found = customers(db)
      .list(
        { company_id: company.id, follow_id: num(params.resign_uid) || undefined },
        ({ follow_id, name, mobile }) => seen.has(follow_id) && matches(params.search, name, mobile),
      )
      .sort((a, b) => b.updated_at.localeCompare(a.updated_at))
    const reminded = remindedOf(db, user.id, company.id, now, 2)
    return mapPage(paged(found, params), ({ address, ...customer }): CustomerRecord => ({
      ...customer,
      updated: customer.updated_at,
      is_remind: Number(reminded.has(customer.id)),
      clue_name: clues(db).get(customer.clue_id)?.name ?? '',
      data_list: address ? [{ value: address }] : [],
      condition_tag_list: [],
      repeat_add_num: 0,
      tag_list: [],
      dynamic_list: [],
      recommend_count: 0,
      deal_count: 0,
      top_at: 0,
    }))
  })
}

import { get, post } from '../call'
import type { Money, PageData } from '../records/common'
import type { CollectionCounts, CollectionRecord } from '../records/contracts'

const actions = {
  /** With the counts of all and of today's. */
  getMallGetList: get<
    PageData<CollectionRecord> & {
      stat_list: CollectionCounts & { money: Money }
      stat_day_list: CollectionCounts
    }
  >('/manage/receivables/mall/getList').send(
    'page',
    'size',
    'contract_id',
    'customer_id',
    'order_field',
    'order_type',
    'status',
    'name',
    'data_type',
    'first_id',
  ),
  getMallDetail: get<CollectionRecord>('/manage/receivables/mall/detail').send('id'),
  addOrUpdateReceivables: post<{ id: number; number: string; flow_id: number }>(
    '/manage/receivables/mall/addOrUpdate',
  ).send('id', 'type', 'money', 'return_time', 'contract_id', 'file_path', 'remark'),
  getMallStat: get('/manage/receivables/mall/stat').send('data_type'),
}

export default { state: {}, mutations: {}, actions }

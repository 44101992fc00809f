/*
 * Declares the calls for receivables: their list, a single record, saving one, and the statistics.
 * Each action is built once, when the module loads, from a path and the names of the fields that
 * it sends. Nothing is kept here, so callers hold the replies themselves.
 */
import { entry, get } from '../call'
import type { CollectionList, CollectionRecord, CollectionToSave } from '../records/contracts'

const actions = {
  getMallGetList: get<CollectionList>('/manage/receivables/mall/getList').send(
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
  addOrUpdateReceivables: entry<{ id: number; number: string; flow_id: number }, CollectionToSave>(
    '/manage/receivables/mall/addOrUpdate',
    '回款列表',
    { defaults: { id: '' }, books: true },
  ).send('id', 'type', 'money', 'return_time', 'contract_id', 'file_path', 'remark'),
  getMallStat: get('/manage/receivables/mall/stat').send('data_type'),
}

export default { state: {}, mutations: {}, actions }

/*
 * Declares the calls for pushed news: the paged list by type, the status change of one item and
 * the unread count, none of them stored.
 */
import { get, post } from '../call'
import type { PageData } from '../records/common'
import type { NewsItem } from '../records/home'

const actions = {
  getNewsListApi: get<PageData<NewsItem>>('/framework/push/index/getList').send('page', 'size', 'type'),
  updateStatusApi: post('/framework/push/index/updateStatus').send('id'),
  getUnreadNum: get<{ num: number }>('/framework/push/index/getUnreadNum').send(),
}

export default { state: {}, mutations: {}, actions }

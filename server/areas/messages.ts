import type { PageData } from '../../src/store/records/common'
import type { NewsItem } from '../../src/store/records/home'
import { refuse, type Api } from '../frame/api'
import { mapPage, paged } from '../frame/pages'
import { num } from '../frame/params'
import { spoken } from '../frame/time'
import { messages, type Message } from '../model/messages'

export default (api: Api): void => {
  const newestFirst = (a: Message, b: Message) => b.created_at.localeCompare(a.created_at) || b.id - a.id

  api.get('/framework/push/index/getUnreadNum', (_, { db, user, company }) => ({
    num: messages(db).list({ company_id: company.id, user_id: user.id, status: 2 }).length,
  }))

  // Without a type: the latest message of each, with the number of the unread ones.
  api.get('/framework/push/index/getList', (params, { db, user, company, now }): PageData<NewsItem> => {
    const type = num(params.type) || undefined
    const all = messages(db).list({ company_id: company.id, user_id: user.id, type }).sort(newestFirst)
    const latest = all.filter(
      (message, place) => all.findIndex(({ type }) => type === message.type) === place,
    )
    const unread = (type: number) => all.filter(other => other.type === type && other.status === 2).length
    return mapPage(paged(type ? all : latest, params), message => {
      const time = spoken(message.created_at, now)
      const num = unread(message.type)
      return { ...message, time, created_str: time, ...(!type && { num, status: num ? 2 : 1 }) }
    })
  })

  api.post('/framework/push/index/updateStatus', ({ id }, { db, user, company }) => {
    const all = messages(db).list({ company_id: company.id, user_id: user.id })
    const read = id ? all.filter(message => message.id === num(id)) : all
    if (id && !read.length) throw refuse('消息不存在')
    for (const { id, status } of read) if (status === 2) messages(db).update(id, { status: 1 })
  })
}

/*
 * Serves a person's messages: the number unread, the list, and marking as read. Rows are always
 * chosen by company and user together, so someone who belongs to two companies sees them apart.
 * Both reads first send what has fallen due, which means that a GET here can write, and that the
 * sending must stay ahead of the query for new messages to be included.
 */
import type { PageData } from '../../src/store/records/common'
import type { NewsItem } from '../../src/store/records/home'
import { refuse, type Api } from '../frame/api'
import { mapPage, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { spoken } from '../frame/time'
import { sendDueMessages } from '../model/due-messages'
import { messages, MessageStatus } from '../model/messages'

const listFields = { ...paging, type: read.whole(1, 11).optional() }

export default (api: Api): void => {
  api.get('/framework/push/index/getUnreadNum', 'any member', {}, (_, call) => {
    const { db, user, company } = call
    sendDueMessages(call)
    return {
      num: messages(db).list({ company_id: company.id, user_id: user.id, status: MessageStatus.unread })
        .length,
    }
  })

  // Without a type: the latest message of each, with the number of the unread ones.
  api.get('/framework/push/index/getList', 'any member', listFields, (input, call): PageData<NewsItem> => {
    const { db, user, company, now } = call
    const { type } = input
    sendDueMessages(call)
    const mine = messages(db).list({ company_id: company.id, user_id: user.id, type })
    const all = sorted(mine, ({ created_at }) => created_at)
    // Keeps a message only where it is the first of its type, which relies on the newest standing
    // first. For types 3, 1, 3 the places 0 and 1 stay, while the last finds its type at place 0
    // and is dropped.
    const latest = all.filter(
      (message, place) => all.findIndex(({ type }) => type === message.type) === place,
    )
    const unread = (type: number) =>
      all.filter(other => other.type === type && other.status === MessageStatus.unread).length
    return mapPage(paged(type ? all : latest, input), message => {
      const time = spoken(message.created_at, now)
      const num = unread(message.type)
      // In the overview a row stands for its whole type: if the latest message is read but an
      // older one is not, it still shows as unread.
      return {
        ...message,
        time,
        created_str: time,
        ...(!type && { num, status: num ? MessageStatus.unread : MessageStatus.read }),
      }
    })
  })

  // Without an id all are marked as read.
  api.post(
    '/framework/push/index/updateStatus',
    'any member',
    { id: read.id().optional() },
    ({ id }, call) => {
      const { db, user, company } = call
      const meant = messages(db).list({ company_id: company.id, user_id: user.id, id })
      // An id that is unknown or belongs to someone else finds nothing and is refused. Marking all
      // with nothing there simply does nothing.
      if (id && !meant.length) throw refuse('消息不存在')
      for (const { id, status } of meant)
        if (status === MessageStatus.unread) messages(db).update(id, { status: MessageStatus.read })
    },
  )
}

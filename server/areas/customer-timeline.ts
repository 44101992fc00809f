/*
 * Serves what has happened with a customer and takes in new follow-ups. The timeline and the
 * follow-up list both start from the entries that timelineOf gives for a customer whom
 * permittedCustomer has let through; they are narrowed by type, cut to one page, and just that
 * page is turned into replies. A new follow-up goes in through addNews as an entry of the
 * follow-up kind. The log of operations is a record apart from the timeline, written by
 * logOperation and read by operationsOn.
 */
import type { LogLine } from '../../src/store/records/common'
import type { CustomerFollowUps, CustomerNews } from '../../src/store/records/customers'
import { own, refuse, type Api } from '../frame/api'
import { mapPage, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { permittedCustomer } from '../model/customer-access'
import { EventKind, eventKindNames, timelineOf, type TimelineEntry } from '../model/customer-events'
import { eventReplies } from '../model/customer-replies'
import { followTags } from '../model/customer-settings'
import { addNews } from '../model/customers'
import { logLines, logOperation, operationsOn } from '../model/operation-log'

const ofCustomer = { customer_id: read.id() }
const listFields = { ...ofCustomer, ...paging, type: read.id().optional() }

const followUpFields = {
  ...ofCustomer,
  type: read.id().optional(),
  content: read.text(500).called('跟进内容'),
  file_path: read.storedPaths(9),
  address: read.text(200).called('地址'),
  longitude: read.decimal(-180, 180).or(0),
  latitude: read.decimal(-90, 90).or(0),
}

/** The log's page asks for no further rows, and every opening of the customer adds one. */
const LOG_LENGTH = 200

/** Among follow-ups the `type` is the tag, but for calls. */
const followUpType = ({ kind, tag_id }: TimelineEntry) => (kind === EventKind.call ? kind : tag_id)

export default (api: Api): void => {
  api.get('/manage/customer/dynamic/getList', 'customer_use', listFields, (input, call): CustomerNews => {
    const entries = timelineOf(call, permittedCustomer(call, input.customer_id).id)
    // A missing type becomes 0 through the default, and 0 lets all entries through. That is also
    // the id of the 全部 row in type_list, so asking with that id gives the whole timeline.
    const ofKind = (wanted = 0) => entries.filter(({ kind }) => !wanted || kind === wanted)
    const kinds = Object.values(EventKind)
      .map(id => ({ id, name: eventKindNames[id]!, count: ofKind(id).length }))
      .filter(({ count }) => count > 0)
    // Counts and total come from the entries before the type filter and the paging, so they stay
    // the same whichever type is asked for.
    return {
      dynamic_list: mapPage(paged(ofKind(input.type), input), eventReplies(call)),
      type_list: [{ id: 0, name: '全部', count: entries.length }, ...kinds],
      total: entries.length,
    }
  })

  api.get('/manage/customer/follow/getList', 'customer_use', listFields, (input, call): CustomerFollowUps => {
    const entries = timelineOf(call, permittedCustomer(call, input.customer_id).id).filter(
      ({ kind }) => kind === EventKind.followUp || kind === EventKind.call,
    )
    // A call is counted under EventKind.call whatever its tag. A follow-up without a tag has
    // tag_id 0, so it shows up in the unfiltered list but under no tag's count.
    const ofType = (wanted = 0) => entries.filter(entry => !wanted || followUpType(entry) === wanted)
    const reply = eventReplies(call)
    return {
      typeList: followTags(call.db)
        .list({ company_id: call.company.id })
        .map(({ id, name }) => ({ id, name, count: ofType(id).length })),
      followList: mapPage(paged(ofType(input.type), input), entry => ({
        ...reply(entry),
        type: followUpType(entry),
      })),
    }
  })

  api.post('/manage/customer/follow/addOrUpdate', 'customer_use', followUpFields, (input, call) => {
    const { customer_id, type, file_path: file_paths, ...written } = input
    const customer = permittedCustomer(call, customer_id)
    // Text alone or files alone will do, but an address or a position with neither is refused,
    // before the tag is looked up or anything is saved.
    if (!written.content && !file_paths.length) throw refuse('请填写跟进内容')
    const tag = type ? own(followTags(call.db), type, call.company, '跟进标签不存在或已删除') : undefined
    // The tag's name is written into the entry as its title, next to the tag's id. Without a type
    // these are 跟进 and 0.
    addNews(call, customer_id, {
      ...written,
      kind: EventKind.followUp,
      tag_id: tag?.id ?? 0,
      title: tag?.name ?? '跟进',
      file_paths,
    })
    logOperation(call, 'customer', customer, '添加了跟进记录')
  })

  api.post(
    '/manage/customer/operate/add',
    'customer_use',
    { ...ofCustomer, log_type: read.oneOf([1]).or(1) },
    (input, call) => logOperation(call, 'customer', permittedCustomer(call, input.customer_id), '查看了客户'),
  )

  api.get(
    '/manage/customer/operate/getList',
    'customer_use',
    ofCustomer,
    (input, call): { list: LogLine[] } => {
      // The log is cut before logLines runs, so a customer with 350 operations costs 200 lines and
      // not 350.
      const log = operationsOn(call.db, 'customer', permittedCustomer(call, input.customer_id).id)
      return { list: logLines(call.db, log.slice(0, LOG_LENGTH)) }
    },
  )
}

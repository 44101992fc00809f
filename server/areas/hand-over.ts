import type { PageData } from '../../src/store/records/common'
import type { InheritRecord, ResignedMember } from '../../src/store/records/account'
import type { Right } from '../../src/store/records/rights'
import { refuse, type Api, type Call } from '../frame/api'
import type { Database, Row } from '../frame/database'
import { mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { inheritClue } from '../model/clue-life'
import { clues } from '../model/clues'
import { customers, inheritCustomer } from '../model/customers'
import { dealers } from '../model/dealers'
import { MessageType, notify } from '../model/messages'
import { colleague, departments, memberOf, members, named, namesOf, people } from '../model/organisation'
import { referrers } from '../model/referrers'

/** What somebody who left still held, and who got it. */
interface HandOver extends Row {
  company_id: number
  resigned_id: number
  operator_id: number
  heir_id: number
  type_name: string
  description: string
  created_at: string
}

export const handOvers = (db: Database) => db.table<HandOver>('hand_over')

const clueKind = 1
const customerKind = 2
/** The app can't tick these one by one: they go with everything else. */
const dealerKind = 3
const referrerKind = 4

interface Kind {
  name: string
  unit: string
  /** What the heir needs. */
  right?: Right
  held: (db: Database, company_id: number, user_id: number) => number[]
  give: (call: Call, id: number, heir_id: number) => void
  /** The type of the heir's message, and the list that it opens. */
  news: { type: number; page: string }
}

const kinds: Record<number, Kind> = {
  [clueKind]: {
    name: '线索',
    unit: '条',
    right: 'clue_use',
    held: (db, company_id, follower_id) =>
      clues(db)
        .list({ company_id, follower_id })
        .map(({ id }) => id),
    give: inheritClue,
    news: { type: MessageType.clue, page: '/sub-packages/clues/pages/clues/clues' },
  },
  [customerKind]: {
    name: '客户',
    unit: '位',
    right: 'customer_use',
    held: (db, company_id, follow_id) =>
      customers(db)
        .list({ company_id, follow_id })
        .map(({ id }) => id),
    give: inheritCustomer,
    news: { type: MessageType.customer, page: '/sub-packages/client/pages/client/client-list' },
  },
  [dealerKind]: {
    name: '经销商',
    unit: '家',
    held: (db, company_id, sale_id) =>
      dealers(db)
        .list({ company_id, sale_id })
        .map(({ id }) => id),
    give: ({ db }, id, sale_id) => dealers(db).update(id, { sale_id }),
    // A salesperson need not have the right to the dealers' list.
    news: { type: MessageType.company, page: '' },
  },
  [referrerKind]: {
    name: '推荐官',
    unit: '名',
    // Only their owner can name them as a source.
    held: (db, company_id, owner_id) =>
      referrers(db)
        .list({ company_id, owner_id })
        .map(({ id }) => id),
    give: ({ db }, id, owner_id) => referrers(db).update(id, { owner_id }),
    news: { type: MessageType.company, page: '' },
  },
}

const heldBy = ({ db, company }: Call, user_id: number) => ({
  clue_num: kinds[clueKind]!.held(db, company.id, user_id).length,
  client_num: kinds[customerKind]!.held(db, company.id, user_id).length,
})

/** Gives an heir what people who left still hold of one kind: all of it, or only some records. */
function handOver(call: Call, resigned: number[], heir_id: number, kind: number, only?: number[]): void {
  const { db, company, user, now } = call
  const { name, unit, right, held, give, news } = kinds[kind]!
  const heir = memberOf(db, company.id, heir_id)
  if (heir?.status !== 1) throw refuse('接收人不存在或已离职')
  for (const resigned_id of resigned) {
    const leaver = memberOf(db, company.id, resigned_id)
    if (leaver?.status !== 2) throw refuse('只能分配离职员工的数据')
    const handedIds = held(db, company.id, resigned_id).filter(id => !only || only.includes(id))
    if (!handedIds.length) continue
    colleague(db, company.id, heir_id, right)
    for (const id of handedIds) give(call, id, heir_id)
    handOvers(db).insert({
      company_id: company.id,
      resigned_id,
      operator_id: user.id,
      heir_id,
      type_name: `${name}分配`,
      description: `将${handedIds.length}${unit}${name}分配给`,
      created_at: stamp(now),
    })
    if (heir_id === user.id) continue
    const text = `${call.member.name}将${leaver.name}的${handedIds.length}${unit}${name}分配给您。`
    notify(db, now, {
      ...news,
      company_id: company.id,
      user_id: heir_id,
      title: `您接手了离职员工的${name}`,
      subtitle: text,
      // The card of a lead's message shows its subtitle, and a list of lines below it.
      content: kind === clueKind ? [] : text,
    })
  }
}

const heirId = read.id().required('请选择接收人')

const searchFields = { ...paging, search_val: read.text(100) }
const recordFields = { ...paging, user_id: read.id() }
const handOverFields = {
  resign_uids: read.ids().required('请选择要分配的成员'),
  inherit_uid: heirId,
  // Without a kind everything that these people still hold is given away.
  obj_type: read.oneOf([clueKind, customerKind]).optional(),
  obj_ids: read.ids(),
}
const oneKindFields = { resign_uid: read.ids(), inherit_uid: heirId, ids: read.ids() }

export default (api: Api): void => {
  api.get(
    '/account/user/index/resignedList',
    'admin',
    searchFields,
    (input, call): PageData<ResignedMember> => {
      const { db, company, link } = call
      const all = departments(db).list({ company_id: company.id })
      const found = members(db)
        .list({ company_id: company.id, status: 2 })
        .map(member => ({ ...member, phone: people(db).get(member.user_id)!.phone }))
        .filter(({ name, phone }) => matches(input.search_val, name, phone))
        .sort((a, b) => b.resigned_time.localeCompare(a.resigned_time))
      return mapPage(
        paged(found, input),
        ({ user_id, name, phone, picture, resigned_time, department_ids }) => ({
          id: user_id,
          name,
          phone,
          picture_url: link(picture),
          resigned_time,
          department_rel: named(all, department_ids),
          ...heldBy(call, user_id),
        }),
      )
    },
  )

  api.get(
    '/account/user/index/inheritanceDataStatList',
    'admin',
    { user_id: read.id() },
    ({ user_id }, call) => ({
      ...heldBy(call, user_id),
      order_num: 0,
    }),
  )

  api.get(
    '/account/user/index/inheritanceRecordList',
    'admin',
    recordFields,
    (input, call): PageData<InheritRecord> => {
      const { db, company } = call
      const nameOf = namesOf(db, company.id)
      const found = handOvers(db)
        .list({ company_id: company.id, resigned_id: input.user_id })
        .sort((a, b) => b.created_at.localeCompare(a.created_at))
      return mapPage(
        paged(found, input),
        ({ id, created_at, operator_id, heir_id, type_name, description }) => ({
          id,
          created_at,
          operator_user_name: nameOf(operator_id),
          type_name,
          description,
          assignee_user_name: nameOf(heir_id),
        }),
      )
    },
  )

  api.post('/account/user/index/addInheritedData', 'admin', handOverFields, (input, call) => {
    const { resign_uids, inherit_uid, obj_type, obj_ids } = input
    if (obj_type) handOver(call, resign_uids, inherit_uid, obj_type, obj_ids)
    else
      for (const kind of [clueKind, customerKind, referrerKind, dealerKind])
        handOver(call, resign_uids, inherit_uid, kind)
  })

  for (const [path, kind] of [
    ['/manage/clue/index/resignInherit', clueKind],
    ['/manage/customer/mall/resignInherit', customerKind],
  ] as const)
    api.post(path, 'admin', oneKindFields, ({ resign_uid, inherit_uid, ids }, call) =>
      handOver(call, resign_uid, inherit_uid, kind, ids),
    )
}

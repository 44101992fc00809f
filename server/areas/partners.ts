/*
 * Serves the partner pages: tags with their partners, the filtered and sorted partner list, and
 * the saving, pinning, history and deletion of single partners. Calls about one partner find it
 * through findPartner, which ties it to the caller's company; editing or deleting it also goes
 * through changeablePartner, which asks for the right to change it. A save words its log entry
 * from the difference between the old and the new state, and a new partner also brings a reward.
 * Lists choose and order stored rows, and partnerRecords shapes the replies.
 */
import type { Named, PageData } from '../../src/store/records/common'
import type { PartnerRecord, SourceKind } from '../../src/store/records/sources'
import { SourceSubType } from '../../src/utils/clue-codes'
import { Task } from '../../src/utils/task-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { stamp } from '../frame/time'
import { anyWanted, someNames } from '../model/lists'
import { forgetOperations, logOperation, operationsOn, operatorName } from '../model/operation-log'
import { colleague } from '../model/organisation'
import { partnerRecords } from '../model/partner-replies'
import {
  changeablePartners,
  ownPartnerTag,
  partners,
  partnerTags,
  partnerTagsOf,
  type Partner,
} from '../model/partners'
import { inPeriod, periodFields } from '../model/periods'
import { pinField, pinnedFirst, withPin } from '../model/pins'
import { reward } from '../model/rewards'
import { isNamedAsSource } from '../model/sources'

const use = 'cooperative_partner_use'
/** The forms of leads and customers offer partners as sources. */
const useOrPick = [use, 'clue_use', 'customer_use'] as const

/**
 * The keys are the codes sent as sort_type; code 3, for example, sorts by customer_count in
 * descending order. The two counts belong to a partner's record, not to the stored row, so the
 * list has to build records before it can sort.
 */
const orders = {
  1: ['clue_count', 'desc'],
  2: ['clue_count', 'asc'],
  3: ['customer_count', 'desc'],
  4: ['customer_count', 'asc'],
  5: ['created_at', 'desc'],
  6: ['created_at', 'asc'],
} as const

const listFields = {
  ...paging,
  ...periodFields,
  clue_partner_tag_ids: read.ids(),
  user_id: read.ids(),
  search_val: read.text(100),
  sort_type: read.entryOf(orders).or(orders[1]),
}

/**
 * Also decides which fields save compares. A field missing here changes without a trace in the
 * log, as updated_at does, so saving a form unchanged logs nothing.
 */
const labels = {
  name: '公司名称',
  tag_id: '合作类型',
  user_name: '联系人',
  position: '职位',
  phone: '电话',
  wechat: '微信',
  introducer_id: '引入人',
  remark: '备注',
} as const

const saveFields = {
  id: read.id().optional(),
  clue_partner_tag_id: read.id().required('请选择合作类型'),
  name: read.text(50).called(labels.name).required('请输入公司名称'),
  user_name: read.text(6).called(labels.user_name),
  position: read.text(6).called(labels.position),
  phone: read.text(20).called(labels.phone),
  wechat: read.text(50).called(labels.wechat),
  remark: read.text(200).called(labels.remark),
  user_id: read.id().or(0),
}

const findPartner = ({ db, company }: Call, id: number) =>
  own(partners(db), id, company, '合作伙伴不存在或已删除')

/**
 * An id that the company does not have is refused before rights are looked at. The partner is
 * returned because save needs it as the earlier state.
 */
function changeablePartner(call: Call, id: number): Partner {
  const partner = findPartner(call, id)
  if (changeablePartners(call)(partner)) return partner
  throw refuse('只有创建人、引入人及其上级可以修改该合作伙伴')
}

function save(
  { id, clue_partner_tag_id, user_id, ...texts }: read.Input<typeof saveFields>,
  call: Call,
): Partner {
  const { db, company, user, now } = call
  const at = stamp(now)
  const blank = {
    company_id: company.id,
    name: '',
    tag_id: 0,
    user_name: '',
    position: '',
    phone: '',
    wechat: '',
    remark: '',
    introducer_id: 0,
    creator_id: user.id,
    top_user_ids: [],
    created_at: at,
    updated_at: at,
  }
  // A new partner starts as an empty row, so one comparison serves both cases: its name goes from
  // '' to the entered text, which counts as a change and gets the creation logged. Whoever saves
  // first becomes the creator, and later saves leave creator_id alone.
  const before = id ? changeablePartner(call, id) : partners(db).insert(blank)
  // Checked just when an introducer is given and differs from the stored one. Zero passes as
  // nobody, and an edit that leaves the introducer alone does not depend on this check.
  if (user_id && user_id !== before.introducer_id) colleague(db, company.id, user_id)
  const tag_id = ownPartnerTag(call, clue_partner_tag_id).id
  partners(db).update(before.id, { ...texts, tag_id, introducer_id: user_id, updated_at: at })

  const after = findPartner(call, before.id)
  const changed = (Object.keys(labels) as (keyof typeof labels)[]).filter(
    field => before[field] !== after[field],
  )
  // An edit of phone and remark, for example, reads 修改了电话、备注.
  const content = id ? `修改了${changed.map(field => labels[field]).join('、')}` : '创建了合作伙伴'
  if (changed.length) logOperation(call, 'partner', after, content)
  if (!id) reward(call, Task.newPartner, company.id, after.name)
  return after
}

const partnersWith = ({ db, company }: Call, tag_id: number) =>
  partners(db).list({ company_id: company.id, tag_id })

function declareTags(api: Api): void {
  api.get('/manage/clue/partner/getTagList', useOrPick, {}, (_, { db, company }) =>
    partnerTagsOf(db, company.id),
  )

  api.get('/manage/clue/partner/getTagPageList', use, paging, (query, call): PageData<SourceKind> =>
    mapPage(paged(partnerTagsOf(call.db, call.company.id), query), tag => {
      // The page is cut before this runs, so partners are looked up for the tags on that page and
      // not for the whole list.
      const carriers = partnersWith(call, tag.id)
      return { ...tag, count: carriers.length, content: someNames(carriers) }
    }),
  )

  api.get('/manage/clue/partner/tagDetail', use, { id: read.id() }, ({ id }, call) => {
    const list = partnersWith(call, id).map(partnerRecords(call))
    return { name: ownPartnerTag(call, id).name, count: list.length, list }
  })

  simpleRecords(api, {
    rows: partnerTags,
    title: '自定义标签',
    needs: { view: use, change: 'cooperative_partner_setting' },
    calls: { save: '/manage/clue/partner/addOrUpdateTag', remove: '/manage/clue/partner/deleteTag' },
    blank: () => ({}),
    check({ name }, { db }) {
      // System tags are stored under company 0, so a search among the company's own tags would not
      // find this clash.
      if (partnerTags(db).find({ company_id: 0, name })) throw refuse('已有同名的系统标签')
    },
    beforeRemove({ id }, call) {
      // getList reads the name of each partner's tag without allowing for a missing one, so a tag
      // has to outlive its partners.
      if (partnersWith(call, id).length) throw refuse('该标签下还有合作伙伴，不能删除')
    },
  })
}

export default (api: Api): void => {
  declareTags(api)

  api.get('/manage/clue/partner/getPageList', use, listFields, (query, call): PageData<PartnerRecord> => {
    // The period is held against the last change, even when the list is sorted by created_at.
    const wasUpdated = inPeriod(query, call.now)
    const found = partners(call.db).list(
      { company_id: call.company.id },
      partner =>
        anyWanted(query.clue_partner_tag_ids, partner.tag_id) &&
        anyWanted(query.user_id, partner.introducer_id) &&
        wasUpdated(partner.updated_at) &&
        matches(query.search_val, partner.name, partner.user_name, partner.phone),
    )
    const [field, direction] = query.sort_type
    const recordOf = partnerRecords(call)
    // Keeps the stored fields beside the record: sorting takes created_at from the row and the
    // counts from the record.
    const rows = found.map(partner => ({ ...partner, record: recordOf(partner) }))
    const ordered = sorted(rows, row => (field === 'created_at' ? row[field] : row.record[field]), direction)
    // Pins are moved to the front before the page is cut; the other way round, a pinned partner
    // from a later page would never reach the first one.
    return mapPage(paged(pinnedFirst(ordered, call.user.id), query), ({ record }) => record)
  })

  api.get('/manage/clue/partner/getList', useOrPick, {}, (_, call): (Named & { tag_name: string })[] =>
    partners(call.db)
      .list({ company_id: call.company.id })
      .map(({ id, name, tag_id }) => ({ id, name, tag_name: partnerTags(call.db).get(tag_id)!.name })),
  )

  api.get('/manage/clue/partner/detail', use, { id: read.id() }, ({ id }, call): PartnerRecord =>
    partnerRecords(call)(findPartner(call, id)),
  )

  api.get('/manage/clue/partner/getRecordList', use, { id: read.id() }, ({ id }, call) => {
    const log = operationsOn(call.db, 'partner', findPartner(call, id).id)
    return log.map(operation => ({
      user_name: operatorName(call.db, operation),
      content: operation.text,
      created_at: operation.created_at,
    }))
  })

  api.post('/manage/clue/partner/addOrUpdate', use, saveFields, (input, call): PartnerRecord => {
    const saved = save(input, call)
    return partnerRecords(call)(saved)
  })

  // Pins belong to the user who sets them, so this asks for no right to change the partner and
  // leaves updated_at as it was.
  api.post(
    '/manage/clue/partner/updateStatus',
    use,
    { id: read.id(), is_top: pinField },
    ({ id, is_top }, call) =>
      partners(call.db).update(id, {
        top_user_ids: withPin(findPartner(call, id).top_user_ids, call.user.id, is_top),
      }),
  )

  api.post('/manage/clue/partner/delete', use, { id: read.id() }, ({ id }, call) => {
    const { db, company } = call
    changeablePartner(call, id)
    // Both refusals come before the first removal, so a refused call leaves the partner and its
    // log in place.
    if (isNamedAsSource(db, company.id, SourceSubType.partner, id))
      throw refuse('该合作伙伴已关联线索或客户，不能删除')
    forgetOperations(db, 'partner', id)
    partners(db).remove(id)
  })
}

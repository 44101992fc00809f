/*
 * Serves single leads: one with its details, its log, a check whether a phone number is known, the
 * types with their blank forms, and saving. Reading goes through readableClue and changing through
 * workableClue, which settle who may do it. Saving first settles the type, the fields and the
 * source, then looks for another lead with the same number, and only after that writes anything of
 * the form.
 */
import type { ClueDetail, ClueLogLine, ClueTypeRecord } from '../../src/store/records/clues'
import type { PageData } from '../../src/store/records/common'
import { ClueStatus } from '../../src/utils/clue-codes'
import { refuse, type Api } from '../frame/api'
import { mapPage, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { readableClue, workableClue } from '../model/clue-access'
import {
  changedHousehold,
  clueTypesOf,
  fieldGroups,
  householdFields,
  keepsUnsent,
} from '../model/clue-fields'
import {
  changeClue,
  clueWithPhone,
  createClue,
  expectStatus,
  noteRepeat,
  recycleOverdue,
} from '../model/clue-life'
import { clueDetail } from '../model/clue-replies'
import { blankHousehold, ClueType, clueTypeNames } from '../model/clues'
import { operationsOn, operatorName } from '../model/operation-log'
import { checkSource } from '../model/sources'

/** The code by which the app knows that the lead exists already. */
const EXISTS = 45049

const saveFields = {
  ...householdFields,
  id: read.id().optional(),
  type: read.oneOf(Object.values(ClueType)).optional(),
  source_id: read.id().or(0),
  source_rel_id: read.id().or(0),
}

export default (api: Api): void => {
  api.get('/manage/clue/index/detail', 'clue_use', { id: read.id() }, ({ id }, call): ClueDetail => {
    // Has to come before the reading, so that a lead whose time has run out is already shown as
    // returned.
    recycleOverdue(call)
    return clueDetail(readableClue(call, id), call)
  })

  api.get(
    '/manage/clue/index/getOpLogPageList',
    'clue_use',
    { ...paging, clue_id: read.id() },
    (query, call): PageData<ClueLogLine> => {
      const { db } = call
      // The log is asked for with the id of a lead that passed readableClue, so it opens to nobody
      // who can't read the lead.
      const log = operationsOn(db, 'clue', readableClue(call, query.clue_id).id)
      return mapPage(paged(log, query), operation => ({
        username: operatorName(db, operation),
        content: operation.text,
        desc: operation.details,
        created_at: operation.created_at,
      }))
    },
  )

  api.get(
    '/manage/clue/index/checkPhoneExist',
    ['clue_use', 'cleanbuild_use'],
    { phone: read.text(20) },
    ({ phone }, { db, company }) => ({
      is_exist: clueWithPhone(db, company.id, phone) ? 1 : 0,
    }),
  )

  api.post('/manage/clue/index/addOrUpdate', 'clue_use', saveFields, (input, call) => {
    const { db, company } = call
    const known = input.id ? workableClue(call, input.id) : undefined
    // Editing needs a lead that is being followed; one that is pooled, invalid or converted is
    // refused.
    if (known) expectStatus(known, ClueStatus.followed)
    const { type = ClueType.consumer, source_id, source_rel_id } = input
    // A store enters no business leads, but keeps those that its brand has handed to it.
    if (type !== known?.type && !clueTypesOf(company).includes(type)) throw refuse('请选择线索类型')
    const household = changedHousehold(type, known ?? blankHousehold, input, keepsUnsent.lead, call)
    if (!household.name) throw refuse('请输入姓名')
    // For a new lead known is undefined, so both comparisons differ and the source is always
    // checked. An edit that leaves the source alone skips the check.
    if (known?.source_id !== source_id || known.source_rel_id !== source_rel_id)
      checkSource(db, company.id, source_id, source_rel_id)
    const entered = { ...household, type, source_id, source_rel_id }

    const other = clueWithPhone(db, company.id, household.phone)
    // An edited lead can be found by its own number, and comparing the ids keeps it from counting
    // as its own repeat.
    if (other && other.id !== known?.id) {
      noteRepeat(call, other)
      // Returned and not thrown, so that the repeat stays noted.
      return refuse('该手机号的线索已存在', EXISTS, { id: other.id })
    }
    // Both branches give back the lead, so the app gets its id whether it was created or changed.
    const { id } = known
      ? changeClue(call, known, entered, '编辑了线索资料')
      : createClue(call, company.id, entered, 'creator')
    return { id }
  })

  api.get('/manage/clue/type/getList', ['clue_use', 'cleanbuild_use'], {}, (_, call): ClueTypeRecord[] =>
    clueTypesOf(call.company).map(type => ({
      type,
      name: clueTypeNames[type]!,
      field_groups: fieldGroups(type, blankHousehold, call),
    })),
  )
}

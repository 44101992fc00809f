import type {
  ClueDetail,
  ClueListStat,
  ClueLogLine,
  ClueRecord,
  ClueTypeRecord,
} from '../../src/store/records/clues'
import type { PageData } from '../../src/store/records/common'
import { refuse, type Api, type Call } from '../frame/api'
import { mapPage, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { day, daysFrom, stamp } from '../frame/time'
import { readableClue, workableClue } from '../model/clue-access'
import { changedHousehold, clueTypesOf, fieldGroups, householdFields } from '../model/clue-fields'
import {
  changeClue,
  clueWithPhone,
  createClue,
  expectStatus,
  noteRepeat,
  recycleOverdue,
} from '../model/clue-life'
import { blankHousehold, clueEvents, ClueStatus, ClueType, clueTypes, type Clue } from '../model/clues'
import { checkSource } from '../model/sources'
import { cluesOfList, findClues, listFields, listTypeField } from './clues/lists'
import { cardsFor, clueDetail, personName } from './clues/replies'

const path = '/manage/clue/index'

/** The code by which the app knows that the lead exists already. */
const EXISTS = 45049
const RECYCLE_WARNING_DAYS = 3

const saveFields = {
  ...householdFields,
  id: read.id().optional(),
  type: read.oneOf(Object.values(ClueType)).optional(),
  source_id: read.id().optional(),
  source_rel_id: read.id().or(0),
}

/** A save that names no source keeps the lead's own. */
function sourceAfter(known: Clue | undefined, input: read.Input<typeof saveFields>, { db, company }: Call) {
  const { source_id = 0, source_rel_id } = input.source_id ? input : (known ?? input)
  if (known?.source_id !== source_id || known.source_rel_id !== source_rel_id)
    checkSource(db, company.id, source_id, source_rel_id)
  return { source_id, source_rel_id }
}

export default (api: Api): void => {
  api.get(`${path}/getPageList`, 'clue_use', listFields, (query, call): PageData<ClueRecord> => {
    recycleOverdue(call)
    return mapPage(paged(findClues(query, call), query), cardsFor(call))
  })

  api.get(`${path}/getListStat`, 'clue_use', { list_type: listTypeField }, (query, call): ClueListStat => {
    recycleOverdue(call)
    const all = cluesOfList(query, call)
    const total = (wanted: number) => all.filter(({ status }) => status === wanted).length
    const today = (wanted: number) =>
      all.filter(({ status, status_at }) => status === wanted && status_at.startsWith(day(call.now))).length
    const soon = stamp(daysFrom(call.now, RECYCLE_WARNING_DAYS))
    return {
      follow_total: total(ClueStatus.followed),
      follow_incr: today(ClueStatus.followed),
      complete_total: total(ClueStatus.converted),
      complete_incr: today(ClueStatus.converted),
      invalid_total: total(ClueStatus.invalid),
      invalid_incr: today(ClueStatus.invalid),
      pool_total: total(ClueStatus.pooled),
      pool_incr: today(ClueStatus.pooled),
      td_recycle_num: all.filter(({ recycle_time }) => recycle_time && recycle_time <= soon).length,
    }
  })

  api.get(`${path}/detail`, 'clue_use', { id: read.id() }, ({ id }, call): ClueDetail => {
    recycleOverdue(call)
    return clueDetail(readableClue(call, id), call)
  })

  api.get(
    `${path}/getOpLogPageList`,
    'clue_use',
    { ...paging, clue_id: read.id() },
    (query, call): PageData<ClueLogLine> => {
      const { db } = call
      const events = clueEvents(db).list({ clue_id: readableClue(call, query.clue_id).id })
      return mapPage(
        paged(
          sorted(events, event => event.created_at),
          query,
        ),
        ({ company_id, user_id, content, desc, created_at }) => ({
          username: user_id ? personName(db, company_id, user_id) : '系统',
          content,
          desc,
          created_at,
        }),
      )
    },
  )

  api.get(
    `${path}/checkPhoneExist`,
    ['clue_use', 'cleanbuild_use'],
    { phone: read.text(20) },
    ({ phone }, { db, company }) => ({
      is_exist: clueWithPhone(db, company.id, phone) ? 1 : 0,
    }),
  )

  api.post(`${path}/addOrUpdate`, 'clue_use', saveFields, (input, call) => {
    const { db, company } = call
    const known = input.id ? workableClue(call, input.id) : undefined
    if (known) expectStatus(known, ClueStatus.followed)
    const type = input.type ?? known?.type ?? ClueType.consumer
    if (!clueTypesOf(company).includes(type)) throw refuse('请选择线索类型')
    const household = changedHousehold(type, known ?? blankHousehold, input, call)
    if (!household.name) throw refuse('请输入姓名')
    const entered = { ...household, type, ...sourceAfter(known, input, call) }

    const other = clueWithPhone(db, company.id, household.phone)
    if (other && other.id !== known?.id) {
      noteRepeat(call, other)
      // Returned and not thrown, so that the repeat stays noted.
      return refuse('该手机号的线索已存在', EXISTS, { id: other.id })
    }
    const { id } = known
      ? changeClue(call, known, entered, '编辑了线索资料')
      : createClue(call, entered, 'creator')
    return { id }
  })

  api.get('/manage/clue/type/getList', ['clue_use', 'cleanbuild_use'], {}, (_, call): ClueTypeRecord[] =>
    clueTypesOf(call.company).map(type => ({
      type,
      name: clueTypes[type]!,
      field_groups: fieldGroups(type, blankHousehold, call),
    })),
  )
}

/*
 * Finds the leads for the list page and counts them for the figures on its tabs. Both routes first
 * run recycleOverdue, then draw on knownClues and keep what inList lets through for the requested
 * list. The page route goes on with the query's many filters in findClues, sorts, puts the user's
 * pinned leads on top and cuts out one page before building the cards. The figures need few
 * fields, so they are counted from picked columns instead of whole leads.
 */
import type { ClueListStat, ClueRecord } from '../../src/store/records/clues'
import type { PageData } from '../../src/store/records/common'
import {
  ClueStatus,
  CONVERSION_STAGE,
  ListType,
  SourceSubType,
  SystemTagType,
} from '../../src/utils/clue-codes'
import { refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { day, daysFrom, stamp } from '../frame/time'
import { hasTeamList, knownClues, relationFields, relationsOf } from '../model/clue-access'
import { recycleOverdue } from '../model/clue-life'
import { cardsFor } from '../model/clue-replies'
import { clues, type Clue } from '../model/clues'
import { anyWanted } from '../model/lists'
import { inPeriod, periodFields } from '../model/periods'
import { pinnedFirst } from '../model/pins'
import { liesInRegion, regionField } from '../model/region-choice'
import { sourceOfKind } from '../model/sources'
import { tagsOf } from '../model/system-tags'

const RECYCLE_WARNING_DAYS = 3

const byUpdate = (clue: Clue) => clue.updated_at
/** A lead that is never recycled has the most time left. */
const byTimeLeft = (clue: Clue) => clue.recycle_time || '9999'
/**
 * sort_type names one of these keys, and without it the latest update comes first.
 */
const orders = {
  1: [byUpdate, 'desc'],
  2: [byUpdate, 'asc'],
  3: [byTimeLeft, 'desc'],
  4: [byTimeLeft, 'asc'],
} as const

const UserType = { follower: 2, helper: 3 } as const
/** Among the stages of a filter, this one asks for the converted leads. */
const CONVERTED = 'status_3'

const listTypeField = read.oneOf(Object.values(ListType)).or(ListType.mine)

const listFields = {
  ...paging,
  ...periodFields,
  list_type: listTypeField,
  status: read.oneOf(Object.values(ClueStatus)).optional(),
  sort_type: read.entryOf(orders).or(orders[1]),
  search_val: read.text(100),
  check_name: read.text(100),
  type: read.ids(),
  follow_userids: read.ids(),
  creator_ids: read.ids(),
  user_type: read.list(read.oneOf(Object.values(UserType))),
  region_ids: regionField,
  community_id: read.id().optional(),
  cp_tag_ids: read.ids(),
  follow_stage: read.list(read.text(20)).map(stages => stages.filter(Boolean)),
  is_repeat_add: read.flag(),
  resign_uid: read.id().optional(),
  source_type: read.oneOf([SourceSubType.customer, SourceSubType.referrer, SourceSubType.partner]).optional(),
  source_rel_id: read.id().optional(),
}
type Query = read.Input<typeof listFields>

/**
 * The tests of inList may read these fields only, because getListStat picks no more than these and
 * two of its own. Test is typed by this list, so reading another field does not compile until it
 * is added here.
 */
const listedFields = [...relationFields, 'source_id', 'source_rel_id'] as const
type Test = (clue: Pick<Clue, (typeof listedFields)[number]>) => boolean

/** Whether a lead stands in one of the user's lists; of those of a source he sees the ones that he may read. */
function inList(query: Pick<Query, 'list_type' | 'source_type' | 'source_rel_id'>, call: Call): Test {
  const { db, company } = call
  const { list_type, source_type, source_rel_id } = query
  // The team list is refused outright and not shown empty, so that a user without the right learns
  // the reason.
  if (list_type === ListType.team && !hasTeamList(call)) throw refuse('您没有查看团队线索的权限')
  const { isMine, isTeams, isPooled, isRelated, mayRead } = relationsOf(call)
  const source = source_type && sourceOfKind(db, company.id, source_type)
  // Being a Record over the list types, this object does not compile if a new type is left without
  // a test.
  const tests: Record<Query['list_type'], Test> = {
    [ListType.mine]: isMine,
    [ListType.team]: isTeams,
    [ListType.pool]: isPooled,
    [ListType.related]: isRelated,
    // The kind of source and the particular one of that kind must both match, and the lead must be
    // readable as well.
    [ListType.ofSource]: clue =>
      clue.source_id === source?.id && clue.source_rel_id === source_rel_id && mayRead(clue),
  }
  return tests[list_type]
}

/** The stages that narrow the list. All of them together don't: a lead may have reached none yet. */
function wantedStages({ follow_stage }: Query, { db, company }: Call): string[] {
  // The conversion stage is left out because CONVERTED stands for it in the filter. With stage
  // tags 61, 62 and 63, of which 62 is the conversion, choosing 61, 63 and status_3 counts as all
  // and returns an empty list, while 61 alone is kept as it is.
  const stages = tagsOf(db, company.id, SystemTagType.stage).filter(({ name }) => name !== CONVERSION_STAGE)
  const all = [...stages.map(({ id }) => String(id)), CONVERTED]
  return all.every(stage => follow_stage.includes(stage)) ? [] : follow_stage
}

/**
 * Settles everything that depends on the query or the user alone first, so that the filter below
 * only has to compare each lead with it.
 */
function findClues(query: Query, call: Call): Clue[] {
  const { user, now } = call
  const wasUpdated = inPeriod(query, now)
  const stages = wantedStages(query, call)
  // The page sends its status tab along to the pool too, where all leads have another status.
  const status = query.list_type === ListType.pool ? ClueStatus.pooled : query.status
  const usersParts = ({ follower_id, helper_ids }: Clue) => [
    ...(follower_id === user.id ? [UserType.follower] : []),
    ...(helper_ids.includes(user.id) ? [UserType.helper] : []),
  ]
  // They are found under every status tab.
  const isWantedAsConverted = (clue: Clue) =>
    clue.status === ClueStatus.converted && stages.includes(CONVERTED)
  // Only the last stage counts, so a lead that moved on from 61 to 63 is found under 63. A lead
  // without stages yields the text "undefined", which equals no tag id.
  const isInStatusAndStage = (clue: Clue) =>
    (!status || clue.status === status) && anyWanted(stages, String(clue.stages.at(-1)?.tag_id))

  // The settings ask the team's list, without a status, for the leads of a tag: their keeper gets all that he
  // may read, in the pool too, whether he has a team or not.
  const isForSettings =
    query.list_type === ListType.team && !status && query.cp_tag_ids.length > 0 && call.may('clue_setting')
  // This goes around inList, which would refuse the team list to a keeper without a team.
  const isListed = isForSettings ? relationsOf(call).mayRead : inList(query, call)
  // The converted ones are there for their stage.
  const statuses = status && { among: [status, ClueStatus.converted] }

  // The store narrows by what knownClues passes in and by status; the remaining conditions are
  // tested one lead at a time. Ids and flags that were not sent let every lead pass.
  const found = knownClues(call, match => clues(call.db).list({ ...match, status: statuses })).filter(
    clue =>
      isListed(clue) &&
      (isWantedAsConverted(clue) || isInStatusAndStage(clue)) &&
      (!query.resign_uid || clue.follower_id === query.resign_uid) &&
      (!query.community_id || clue.community_id === query.community_id) &&
      (!query.is_repeat_add || clue.repeat_add_num > 0) &&
      anyWanted(query.type, clue.type) &&
      anyWanted(query.creator_ids, clue.creator_id) &&
      anyWanted(query.follow_userids, clue.follower_id, ...clue.helper_ids) &&
      anyWanted(query.user_type, ...usersParts(clue)) &&
      anyWanted(query.cp_tag_ids, ...clue.tag_ids) &&
      liesInRegion(clue, query.region_ids) &&
      wasUpdated(clue.updated_at) &&
      matches(query.check_name, clue.name) &&
      matches(query.search_val, clue.name, clue.phone, clue.wechat),
  )
  const [keyOf, direction] = query.sort_type
  // Pinning comes after sorting, since sorting later would scatter the pinned leads again.
  return pinnedFirst(sorted(found, keyOf, direction), user.id)
}

export default (api: Api): void => {
  api.get('/manage/clue/index/getPageList', 'clue_use', listFields, (query, call): PageData<ClueRecord> => {
    // Has to run before the search, or the page would show leads as they stood before the
    // recycling.
    recycleOverdue(call)
    return mapPage(paged(findClues(query, call), query), cardsFor(call))
  })

  api.get(
    '/manage/clue/index/getListStat',
    'clue_use',
    { list_type: listTypeField },
    (query, call): ClueListStat => {
      recycleOverdue(call)
      // The list's test is applied once here, so all figures below describe the same leads, and
      // they ignore the filters of the page.
      const all = knownClues(call, match =>
        clues(call.db).pick(match, ...listedFields, 'status_at', 'recycle_time'),
      ).filter(inList(query, call))
      const total = (wanted: number) => all.filter(({ status }) => status === wanted).length
      // Counts the leads that have the status now and got their status_at today, by comparing the
      // day as the beginning of the text.
      const today = (wanted: number) =>
        all.filter(({ status, status_at }) => status === wanted && status_at.startsWith(day(call.now))).length
      // Stamps are compared as text. On 7 May the limit falls on 10 May, and leads already past
      // their time count too. An empty recycle_time has to be excluded first, as it would sort
      // before any limit.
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
    },
  )
}

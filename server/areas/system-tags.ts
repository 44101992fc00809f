/*
 * Manages the tags from which leads, customers and sweeps take their sources, stages and other
 * choices. The list route returns them as a tree and, for the settings, adds which leads carry
 * each tag. Saving and removing run through simpleRecords with the hooks given here, which protect
 * locked tags and those in use. carriersFor serves both sides: the list counts leads that the
 * company may still read, while the check before removal looks at all leads. A new company gets
 * its starter tags through onNewCompany.
 */
import type { SystemTagRecord } from '../../src/store/records/clues'
import { ClueStatus, CONVERSION_STAGE, SystemTagType } from '../../src/utils/clue-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { fieldsOf } from '../model/clue-fields'
import { knownClues } from '../model/clue-access'
import { clueFollowUps, clues, ClueType, type Clue, type Household } from '../model/clues'
import { customers } from '../model/customers'
import { groupedBy, someNames } from '../model/lists'
import { sweeps } from '../model/sweeps'
import { addStarterTags, PLAIN_SOURCE, systemTags, tagsOf, type SystemTag } from '../model/system-tags'

/** The scope in which the settings ask for tags: with the leads that carry them. */
const FOR_SETTINGS = 2

const typeField = read.oneOf(Object.values(SystemTagType))
/**
 * Of the values that list_type accepts, only FOR_SETTINGS changes the answer.
 */
const listFields = {
  type: typeField.optional(),
  pid: read.id().or(0),
  list_type: read.whole(1, 9).optional(),
}

/**
 * An id counts only in a field that picks from this tag's type, so an equal number stored in
 * another kind of field isn't mistaken for the tag.
 */
const isAnswer = (tag: SystemTag, { values }: Household, type: number) =>
  fieldsOf(type).some(({ key, select_type }) => select_type === tag.type && values[key] === tag.id)

/** The leads that carry a tag in any way, by default among those that the company may still read. */
function carriersFor(
  call: Call,
  all = knownClues(call, match => clues(call.db).list(match)),
): (tag: SystemTag) => Clue[] {
  // Follow-ups are grouped once here, because the returned function runs again for every tag that
  // is shown.
  const followUpsWith = groupedBy(
    clueFollowUps(call.db).list({ company_id: call.company.id }),
    ({ tag_id }) => tag_id,
  )
  return tag => {
    // The conversion stage is recognised by its type and name, and its carriers come from the
    // status of the leads, not from their recorded stages.
    if (tag.type === SystemTagType.stage && tag.name === CONVERSION_STAGE)
      return all.filter(({ status }) => status === ClueStatus.converted)
    const followedUp = new Set(followUpsWith(tag.id).map(({ clue_id }) => clue_id))
    // A subtag matches only together with its parent. Tag 9 under tag 4 is carried by a lead with
    // source_id 4 and source_rel_id 9; a lead with source_id 5 and source_rel_id 9 doesn't count.
    // The first of these also counts for tag 4, through its source_id.
    return all.filter(
      clue =>
        [clue.source_id, clue.invalid_tag_id, clue.decorate_cdt_id].includes(tag.id) ||
        (tag.pid > 0 && clue.source_id === tag.pid && clue.source_rel_id === tag.id) ||
        clue.stages.some(({ tag_id }) => tag_id === tag.id) ||
        followedUp.has(clue.id) ||
        isAnswer(tag, clue, clue.type),
    )
  }
}

function isUsed(tag: SystemTag, call: Call): boolean {
  const { db } = call
  const { id, pid, company_id } = tag
  // Customers store the source in two fields. Tag 9 under tag 4 is searched as type 4 with source
  // 9, while tag 4 itself matches any customer of type 4, whichever subtag he has.
  const asSource = pid ? { source_type_id: pid, source_id: id } : { source_type_id: id }
  return (
    // A lead that a former dealer has keeps the tag, too.
    carriersFor(call, clues(db).list())(tag).length > 0 ||
    customers(db).find({ company_id, ...asSource }) !== undefined ||
    sweeps(db)
      .list({ company_id })
      .some(sweep => isAnswer(tag, sweep, ClueType.consumer))
  )
}

const parentTag = ({ db, company }: Call, pid: number) =>
  own(systemTags(db), pid, company, '上级标签不存在或已删除')

export default (api: Api): void => {
  api.onNewCompany(({ db, company }) => addStarterTags(db, company.id))

  // The forms of customers and sweeps offer these tags too.
  api.get(
    '/manage/clue/systemTag/getList',
    ['clue_use', 'customer_use', 'cleanbuild_use'],
    listFields,
    (query, call) => {
      const { db, company, may } = call
      // With a parent, its type wins over the one that was sent. Without either, the sources are
      // listed.
      const type = query.pid ? parentTag(call, query.pid).type : (query.type ?? SystemTagType.source)
      // Someone without the right to the settings isn't refused; his reply just lacks the counts
      // and names.
      const carriersOf =
        query.list_type === FOR_SETTINGS && may('clue_setting') ? carriersFor(call) : undefined
      // Calls itself for the tags below, so children carry the same fields as their parent, and
      // ends at tags without any, whose child list is empty.
      const shown = (tag: SystemTag): SystemTagRecord => {
        const { id, pid, name, sub_type, locked } = tag
        const carriers = carriersOf?.(tag)
        return {
          id,
          pid,
          name,
          sub_type,
          can_edit: Number(!locked),
          child: tagsOf(db, company.id, type, id).map(shown),
          ...(carriers && { stat_clue: carriers.length, clue_desc: someNames(carriers) }),
        }
      }
      return tagsOf(db, company.id, type, query.pid).map(shown)
    },
  )

  simpleRecords(api, {
    rows: systemTags,
    title: '标签',
    needs: { view: 'clue_setting', change: 'clue_setting' },
    calls: { save: '/manage/clue/systemTag/addOrUpdate', remove: '/manage/clue/systemTag/delete' },
    show: ({ id, name }) => ({ id, name }),
    extras: { type: typeField.or(SystemTagType.source), pid: read.id().or(0) },
    blank(call, { type, pid }) {
      const parent = pid ? parentTag(call, pid) : undefined
      // Only a plain source at the top level takes children, which keeps tags saved here to two
      // levels.
      if (parent && (parent.type !== SystemTagType.source || parent.pid || parent.sub_type !== PLAIN_SOURCE))
        throw refuse(`“${parent.name}”下不能添加二级来源`)
      const ownType = parent?.type ?? type
      // A new tag goes to the end of its siblings: after a last sort of 4 it gets 5, and the first
      // one in an empty list gets 1.
      const sort = (tagsOf(call.db, call.company.id, ownType, pid).at(-1)?.sort ?? 0) + 1
      return { type: ownType, pid, sub_type: PLAIN_SOURCE, locked: false, sort }
    },
    // Tags are compared only with those of the same type under the same parent, so subtags of two
    // different sources don't collide.
    mustDiffer: (tag, other) => tag.type === other.type && tag.pid === other.pid,
    check({ locked }) {
      if (locked) throw refuse('系统标签不能修改')
    },
    beforeRemove(tag, call) {
      if (tag.locked) throw refuse('系统标签不能删除')
      // A lead or customer with a subtag as its source also stores the parent, so checking the
      // parent covers such use of its children. This must come before the loop, which already
      // deletes the children.
      if (isUsed(tag, call)) throw refuse('该标签已被使用，不能删除')
      for (const { id } of tagsOf(call.db, tag.company_id, tag.type, tag.id)) systemTags(call.db).remove(id)
    },
  })

  api.post(
    '/manage/clue/systemTag/sort',
    'clue_setting',
    { type: typeField, ids: read.ids() },
    ({ type, ids }, { db, company }) => {
      // With stored tags [1, 2, 3] and sent ids [3, 1], the new order is 3, 1, 2 with sorts 0, 1
      // and 2. A repeated id keeps its first place, and an id that isn't among the stored tags
      // refuses the whole request before any sort is written.
      const before = tagsOf(db, company.id, type).map(({ id }) => id)
      if (ids.some(id => !before.includes(id))) throw refuse('标签已有变动，请刷新后重试')
      // Tags that the sender didn't know of yet follow the others.
      for (const [sort, id] of [...new Set([...ids, ...before])].entries())
        systemTags(db).update(id, { sort })
    },
  )
}

/*
 * Turns a lead into what the app shows: a short card for lists or the full detail. Both start from
 * the same head, whose flags depend on the user who asks, and add names, tags and texts looked up
 * by id.
 */
import type { ClueDetail, ClueRecord } from '../../src/store/records/clues'
import { SystemTagType } from '../../src/utils/clue-codes'
import type { Call } from '../frame/api'
import type { Database } from '../frame/database'
import { relationsOf } from './clue-access'
import { fieldGroups } from './clue-fields'
import { rulesOf } from './clue-rules'
import { clueTags } from './clue-tags'
import { clueFollowUps, clueStatusNames, clueTypeNames, type Clue } from './clues'
import { operationsOn } from './operation-log'
import { memberOf, personName } from './organisation'
import { regionText } from './region-choice'
import { remindedOf, ReminderType } from './reminders'
import { nameBehindSource } from './sources'
import { tagName, tagsOf } from './system-tags'

/**
 * Each id must still have its row, as a missing one would throw at `.name`.
 */
const ownTags = (db: Database, { tag_ids }: Clue) =>
  tag_ids.map(id => ({ id, name: clueTags(db).get(id)!.name }))

/**
 * Relations and reminders are looked up once here, and the returned function uses them for each
 * lead. Make it once for a list, not once for a card.
 */
function headsFor(call: Call) {
  const { db, user, company, now } = call
  // mayWork goes by who follows or helps, not by status, so a converted lead can still have
  // can_edit 1; isPooled asks for the pooled status as well.
  const { mayWork, isPooled } = relationsOf(call)
  const reminded = remindedOf(db, user.id, company.id, now, ReminderType.clue)
  return (clue: Clue) => {
    const { id, name, phone, wechat, type, status, helper_ids, repeat_add_num, updated_at } = clue
    return {
      id,
      name,
      phone,
      wechat,
      type_name: clueTypeNames[type]!,
      status,
      status_name: clueStatusNames[status]!,
      is_remind: Number(reminded.has(id)),
      is_helper: Number(helper_ids.includes(user.id)),
      repeat_add_num,
      updated_at,
      can_edit: Number(mayWork(clue)),
      can_grab: Number(isPooled(clue)),
    }
  }
}

export function cardsFor(call: Call): (clue: Clue) => ClueRecord {
  const { db, user } = call
  const headOf = headsFor(call)
  return clue => ({
    ...headOf(clue),
    is_top: Number(clue.top_user_ids.includes(user.id)),
    address: regionText(clue),
    last_follow_msg: clue.last_follow_msg,
    lfs_username: personName(db, clue.company_id, clue.follower_id),
    tag_list: ownTags(db, clue).map(({ name }) => name),
    recycle_time: clue.recycle_time,
  })
}

export function clueDetail(clue: Clue, call: Call): ClueDetail {
  const { db, link } = call
  // This is the company that holds the lead now, which may be a dealer of the user's company.
  // Rules, stages and the follower's name are taken from it, while the creator is looked up in the
  // company of origin.
  const { id: clue_id, company_id, type, province_id, city_id, area_id, source_id, source_rel_id } = clue
  return {
    ...headsFor(call)(clue),
    type,
    province_id,
    city_id,
    area_id,
    region_name: regionText(clue),
    source_id,
    source_name: tagName(db, source_id),
    source_rel_id,
    source_rel_name: nameBehindSource(db, source_id, source_rel_id),
    follower_id: clue.follower_id,
    follow_user: personName(db, company_id, clue.follower_id),
    helpers: clue.helper_ids.map(user_id => {
      // A helper must have a member row in the lead's company, or the destructuring throws.
      const { name, picture } = memberOf(db, company_id, user_id)!
      return { user_id, name, picture: link(picture) }
    }),
    open_helper: rulesOf(db, company_id).add_helper,
    creator: personName(db, clue.origin_company_id, clue.creator_id),
    created_at: clue.created_at,
    company_tags: ownTags(db, clue),
    follow_stat: clueFollowUps(db).list({ clue_id }).length,
    operate_stat: operationsOn(db, 'clue', clue_id).length,
    follow_stage_list: tagsOf(db, company_id, SystemTagType.stage).map(({ id, name }) => {
      // The list follows the company's stage tags, not the lead's own entries. With tags 5 and 6
      // and only 5 noted on the lead, both are sent, but just 5 carries a creator and a time;
      // their absence marks 6 as not reached.
      const reached = clue.stages.find(({ tag_id }) => tag_id === id)
      if (!reached) return { id, name }
      return {
        id,
        name,
        creator: personName(db, company_id, reached.user_id),
        created_at: reached.created_at,
      }
    }),
    decorate_cdt_id: clue.decorate_cdt_id,
    decorate_cdt_list: tagsOf(db, company_id, SystemTagType.decorProgress).map(({ id, name }) => ({
      id,
      name,
    })),
    field_groups: fieldGroups(type, clue, call),
  }
}

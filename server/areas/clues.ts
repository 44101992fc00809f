import type { PageData } from '../../src/store/records/common'
import type { ClueRecord } from '../../src/store/records/clues'
import type { Api, Call } from '../frame/api'
import { mapPage, matches, paged } from '../frame/pages'
import { num } from '../frame/params'
import { clueTags } from '../model/clue-tags'
import { clues, clueStatuses, clueTypes, type Clue } from '../model/clues'
import { namesOf, teamOf } from '../model/organisation'
import { regionNames } from '../model/regions'
import { remindedOf } from '../model/reminders'

const mine = 1
const team = 2
const pool = 3
const related = 5

/** Whether a lead stands in the user's list of a kind. */
function inList(kind: number, { db, user, member, may }: Call): (clue: Clue) => boolean {
  if (kind === pool) return ({ status }) => status === 1
  if (kind === related)
    return ({ helper_ids, creator_id }) => helper_ids.includes(user.id) || creator_id === user.id
  if (kind !== team) return ({ follower_id }) => follower_id === user.id
  const seen = teamOf(db, member, may('clue_data'))
  return ({ follower_id }) => seen.has(follower_id)
}

export default (api: Api): void => {
  api.get('/manage/clue/index/getPageList', { right: 'clue_use' }, (params, call): PageData<ClueRecord> => {
    const { db, user, company, now } = call
    const wanted = inList(num(params.list_type) || mine, call)
    const match = {
      company_id: company.id,
      status: num(params.status) || undefined,
      follower_id: num(params.resign_uid) || undefined,
    }
    const isTop = ({ top_user_ids }: Clue) => Number(top_user_ids.includes(user.id))
    const found = clues(db)
      .list(match, clue => wanted(clue) && matches(params.search_val, clue.name, clue.phone))
      .sort((a, b) => isTop(b) - isTop(a) || b.updated_at.localeCompare(a.updated_at))
    const nameOf = namesOf(db, company.id)
    const reminded = remindedOf(db, user.id, company.id, now, 1)
    return mapPage(paged(found, params), clue => ({
      ...clue,
      tag_list: clue.tag_ids.map(id => clueTags(db).get(id)!.name),
      type_name: clueTypes[clue.type] ?? '',
      status_name: clueStatuses[clue.status] ?? '',
      is_top: isTop(clue),
      is_remind: Number(reminded.has(clue.id)),
      is_helper: Number(clue.helper_ids.includes(user.id)),
      address: regionNames(clue.province_id, clue.city_id, clue.area_id).join('_'),
      lfs_username: nameOf(clue.follower_id),
    }))
  })
}

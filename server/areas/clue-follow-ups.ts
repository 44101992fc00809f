/*
 * Lists the follow-ups of a lead, counts them by tag and adds written ones. Both reading routes go
 * through followUpsOf, which asks for a readable lead, whereas adding one asks for a workable
 * lead.
 */
import type { ClueFollowUp } from '../../src/store/records/clues'
import type { PageData } from '../../src/store/records/common'
import type { Api, Call } from '../frame/api'
import { latestFirst, mapPage, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { readableClue, workableClue } from '../model/clue-access'
import { addFollowUp } from '../model/clue-follow-ups'
import { clueFollowUps, FollowUpType } from '../model/clues'
import { personName } from '../model/organisation'
import { tagName } from '../model/system-tags'

const listFields = { ...paging, clue_id: read.id(), tag_id: read.id().optional() }
const saveFields = {
  clue_id: read.id(),
  tag_id: read.id().or(0),
  content: read.text(500).called('跟进内容'),
  file_paths: read.storedPaths(9).called('图片'),
  location: read.text(200).called('位置'),
  longitude: read.decimal(-180, 180).or(0),
  latitude: read.decimal(-90, 90).or(0),
}

/**
 * The id is taken from what readableClue returns, so the access check runs before the follow-ups
 * are fetched. An undefined tag_id does not narrow the list, which getTagStat needs to count all
 * tags.
 */
const followUpsOf = (call: Call, id: number, tag_id?: number) =>
  clueFollowUps(call.db).list({ clue_id: readableClue(call, id).id, tag_id })

export default (api: Api): void => {
  api.get(
    '/manage/clue/followLog/getPageList',
    'clue_use',
    listFields,
    (query, call): PageData<ClueFollowUp> => {
      const { db, link } = call
      const found = latestFirst(followUpsOf(call, query.clue_id, query.tag_id))
      // The ids and stored paths are taken out of the reply and replaced by names and links.
      return mapPage(paged(found, query), ({ company_id, user_id, tag_id, file_paths, ...followUp }) => ({
        ...followUp,
        tag_name: tagName(db, tag_id),
        file_urls: file_paths.map(link),
        creator: personName(db, company_id, user_id),
      }))
    },
  )

  api.get('/manage/clue/followLog/getTagStat', 'clue_use', { clue_id: read.id() }, ({ clue_id }, call) => {
    const used = followUpsOf(call, clue_id).map(({ tag_id }) => tag_id)
    // Tags 61, 0, 61 and 63 give a total of 2 for 61 and 1 for 63. The 0, saved when no tag was
    // chosen, is filtered out.
    return [...new Set(used)].filter(Boolean).map(tag_id => ({
      tag_id,
      tag_name: tagName(call.db, tag_id),
      total: used.filter(id => id === tag_id).length,
    }))
  })

  api.post('/manage/clue/followLog/addOrUpdate', 'clue_use', saveFields, ({ clue_id, ...told }, call) =>
    addFollowUp(call, workableClue(call, clue_id), { ...told, type: FollowUpType.written }),
  )
}

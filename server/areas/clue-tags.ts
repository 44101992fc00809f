/*
 * Serves a company's own tags for leads, which lie in groups: it lists them, saves and removes
 * both kinds, and sets the tags of a single lead. Leads refer to tags by id, so a tag's id is
 * taken off the company's leads before the tag itself is removed. Saving and removing run through
 * simpleRecords, which gets its rules and clean-up steps from here.
 */
import type { CpTagGroup } from '../../src/store/records/clues'
import { own, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { workableClue } from '../model/clue-access'
import { changeClue } from '../model/clue-life'
import { clueTagGroups, clueTags } from '../model/clue-tags'
import { clues } from '../model/clues'
import { someNames } from '../model/lists'

const needs = { view: 'clue_use', change: 'clue_setting' } as const

/** The `type` with which the settings ask for the groups: with the leads that carry each tag. */
const FOR_SETTINGS = 2

function takeOffClues({ db, company }: Call, removed: number[]): void {
  for (const { id, tag_ids } of clues(db).list({ company_id: company.id })) {
    // With 7 removed, a lead tagged 7 and 9 is saved with 9 alone; a lead tagged only 9 keeps its
    // length and isn't written.
    const kept = tag_ids.filter(tag_id => !removed.includes(tag_id))
    if (kept.length < tag_ids.length) clues(db).update(id, { tag_ids: kept })
  }
}

export default (api: Api): void => {
  api.get(
    '/manage/clue/cpTag/getList',
    needs.view,
    { type: read.oneOf([1, FOR_SETTINGS]).optional() },
    ({ type }, { db, company, may }): CpTagGroup[] => {
      const company_id = company.id
      // A caller without the right to the settings still gets the groups, just without figures,
      // and the leads aren't read for him.
      const counted =
        type === FOR_SETTINGS && may('clue_setting')
          ? clues(db).pick({ company_id }, 'name', 'tag_ids')
          : undefined
      return clueTagGroups(db)
        .list({ company_id })
        .map(group => ({
          id: group.id,
          name: group.name,
          can_edit: 1,
          tag_list: clueTags(db)
            .list({ company_id, group_id: group.id })
            .map(({ id, name }) => {
              // Stays undefined when nothing was counted, and the spread below then adds no keys.
              // A tag that no lead carries gives an empty list instead, and so a count of 0.
              const carriers = counted?.filter(({ tag_ids }) => tag_ids.includes(id))
              return {
                id,
                name,
                ...(carriers && { stat_clue: carriers.length, clue_desc: someNames(carriers) }),
              }
            }),
        }))
    },
  )

  simpleRecords(api, {
    rows: clueTagGroups,
    title: '标签组',
    needs,
    calls: { save: '/manage/clue/cpTag/addOrUpdateGroup', remove: '/manage/clue/cpTag/deleteGroup' },
    maxNameLength: 10,
    blank: () => ({}),
    beforeRemove({ id, company_id }, call) {
      const removed = clueTags(call.db)
        .list({ company_id, group_id: id })
        .map(tag => tag.id)
      // Handing over all ids of the group at once needs a single pass over the leads, however many
      // tags go.
      takeOffClues(call, removed)
      for (const tag_id of removed) clueTags(call.db).remove(tag_id)
    },
  })

  simpleRecords(api, {
    rows: clueTags,
    title: '标签',
    needs,
    calls: { save: '/manage/clue/cpTag/addOrUpdateTag', remove: '/manage/clue/cpTag/deleteTag' },
    fields: { group_id: read.id().optional() },
    blank: () => ({ group_id: 0 }),
    // Holds only for two tags of one group, so tags of different groups aren't measured against
    // each other.
    mustDiffer: (tag, other) => tag.group_id === other.group_id,
    check: ({ group_id }, { db, company }) =>
      own(clueTagGroups(db), group_id, company, '标签组不存在或已删除'),
    beforeRemove: ({ id }, call) => takeOffClues(call, [id]),
  })

  api.post(
    '/manage/clue/cpTag/clueRelMultiTag',
    'clue_use',
    { clue_id: read.id(), ids: read.ids(200) },
    ({ clue_id, ids }, call) => {
      const clue = workableClue(call, clue_id)
      // All tags are looked up before the lead is touched, so one bad id leaves it unchanged. The
      // names are what the log shows.
      const names = ids.map(id => own(clueTags(call.db), id, call.company, '标签不存在或已删除').name)
      // The ids replace the former tags instead of adding to them; an empty list clears them.
      changeClue(call, clue, { tag_ids: ids }, '修改了标签', names)
    },
  )
}

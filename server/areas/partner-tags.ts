/*
 * Manages the tags that a company puts on its partners, and shows which partners carry them.
 * Reading goes through partnerTagsOf and partnersWith for the caller's company, while saving and
 * deleting are left to simpleRecords with two extra checks. Viewing and changing need different
 * rights.
 */
import type { PageData } from '../../src/store/records/common'
import type { SourceKind as KindRecord } from '../../src/store/records/sources'
import { refuse, type Api, type Call } from '../frame/api'
import { mapPage, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { partners, partnerTags, partnerTagsOf } from '../model/partners'
import { someNames } from './clues/list-parts'
import { findTag, path, recordsFor, use, useOrPick } from './partners/shared'

const partnersWith = ({ db, company }: Call, tag_id: number) =>
  partners(db).list({ company_id: company.id, tag_id })

export default (api: Api): void => {
  api.get(`${path}/getTagList`, useOrPick, {}, (_, { db, company }) => partnerTagsOf(db, company.id))

  // The page is cut before the partners are looked up, so they are searched just for the tags on
  // that page.
  api.get(`${path}/getTagPageList`, use, paging, (query, call): PageData<KindRecord> =>
    mapPage(paged(partnerTagsOf(call.db, call.company.id), query), tag => {
      const carriers = partnersWith(call, tag.id)
      return { ...tag, count: carriers.length, content: someNames(carriers) }
    }),
  )

  api.get(`${path}/tagDetail`, use, { id: read.id() }, ({ id }, call) => {
    const list = partnersWith(call, id).map(recordsFor(call))
    return { name: findTag(call, id).name, count: list.length, list }
  })

  simpleRecords(api, path, {
    rows: partnerTags,
    title: '自定义标签',
    needs: { view: use, change: 'cooperative_partner_setting' },
    calls: { save: 'addOrUpdateTag', remove: 'deleteTag' },
    blank: () => ({}),
    check({ name }, { db }) {
      // Rows with company_id 0 are the system tags, and a company's own tag may not repeat one of
      // their names.
      if (partnerTags(db).find({ company_id: 0, name })) throw refuse('已有同名的系统标签')
    },
    beforeRemove({ id }, call) {
      // Partners refer to a tag by its id, so deleting one in use would leave them pointing at
      // nothing.
      if (partnersWith(call, id).length) throw refuse('该标签下还有合作伙伴，不能删除')
    },
  })
}

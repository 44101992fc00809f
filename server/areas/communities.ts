/*
 * Offers a company's communities for picking, with the number of leads and customers in each, and
 * lets members add or change them. The page list is written out here because it filters by region
 * and counts relations, while `simpleRecords` supplies the common calls from the settings given to
 * it. Both work on the same rows, limited to the caller's company in the list.
 */
import type { CommunityRecord } from '../../src/store/records/clues'
import type { PageData } from '../../src/store/records/common'
import { refuse, type Api } from '../frame/api'
import { mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { clues } from '../model/clues'
import { communities } from '../model/communities'
import { customers } from '../model/customers'
import { groupedBy } from '../model/lists'
import { chosenRegion, liesInRegion, regionLevels } from '../model/region-choice'

const listFields = { ...paging, ...regionLevels, keyword: read.text(100) }

// Forms of many modules pick a community and may add one that is missing.
export default (api: Api): void => {
  api.get(
    '/manage/clue/index/getBuildingPageList',
    'any member',
    listFields,
    (query, { db, company }): PageData<CommunityRecord> => {
      const company_id = company.id
      // The newest stands first, so that who has just added one sees it.
      const found = communities(db)
        .list(
          { company_id },
          community =>
            liesInRegion(community, query) && matches(query.keyword, community.name, community.address),
        )
        .reverse()
      // Leads and customers both carry a `community_id`, so one key function groups either kind.
      // Grouping happens once per request, and the rows of the page then only look up their count.
      const idOf = ({ community_id }: { community_id: number }) => community_id
      const leadsIn = groupedBy(clues(db).pick({ company_id }, 'community_id'), idOf)
      const customersIn = groupedBy(customers(db).pick({ company_id }, 'community_id'), idOf)
      return mapPage(paged(found, query), ({ id, name, address }) => ({
        id,
        name,
        address,
        clue_num: leadsIn(id).length,
        client_num: customersIn(id).length,
      }))
    },
  )

  simpleRecords(api, {
    rows: communities,
    title: '小区',
    needs: { view: 'any member', change: 'any member' },
    calls: { save: '/framework/building/index/addOrUpdate' },
    maxNameLength: 50,
    fields: { ...regionLevels, address: read.text(100).called('详细地址') },
    blank: () => ({ address: '', province_id: 0, city_id: 0, area_id: 0 }),
    // True for two communities with the same city and the same area; the province is not compared.
    mustDiffer: (community, other) =>
      community.city_id === other.city_id && community.area_id === other.area_id,
    // Adding is open to any member, which is why `needs.change` asks for no more. The stricter
    // right for changing an existing community can only be told by its id, so it is tested here.
    // `chosenRegion` is called as a check; its result is not used.
    check({ id, province_id, city_id, area_id }, { may }) {
      if (id && !may('clue_setting')) throw refuse('您没有修改小区的权限，请联系管理员')
      chosenRegion([province_id, city_id, area_id])
    },
  })
}

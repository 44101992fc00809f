/*
 * Keeps which colleagues are responsible for which region, and finds them again. One call answers
 * three kinds of question: without a keyword it lists the parts of a region with their staff, with
 * one it searches either people or regions. The other call stores the staff of a single region,
 * with one rule for each region of a company.
 */
import type { RegionPolicyNode } from '../../src/store/records/clues'
import { refuse, type Api } from '../frame/api'
import { matches } from '../frame/pages'
import * as read from '../frame/read'
import { presentPeople, regionRules, type RegionRule } from '../model/clue-rules'
import { checkColleagues } from '../model/organisation'
import { regionField, regionId, regionText } from '../model/region-choice'
import { partsOf } from '../model/regions'

/** Who searches the regions' staff: the settings want the regions, the assignment wants the people. */
const Search = { regions: 2, people: 3 } as const
const regionQuery = {
  list_type: read.oneOf([1, Search.regions, Search.people]).optional(),
  region_pid: regionId.or(0),
  keyword: read.text(100),
}

/**
 * The finest level that is set names the region: with province 5, city 51 and area 0 it is 51.
 */
const regionIdOf = ({ province_id, city_id, area_id }: RegionRule) => area_id || city_id || province_id

export default (api: Api): void => {
  api.get(
    '/manage/clue/regionPolicy/getList',
    'clue_use',
    regionQuery,
    ({ list_type, region_pid, keyword }, call): RegionPolicyNode[] => {
      const peopleOf = presentPeople(call)
      const rules = regionRules(call.db).list({ company_id: call.company.id })
      // Browsing goes by the parts of the parent region, not by the rules, so a region without a
      // rule still appears, with no users. The keyword searches below ignore region_pid.
      if (!keyword)
        return partsOf(region_pid).map(({ id, name }) => ({
          id,
          name,
          users: peopleOf(rules.find(rule => regionIdOf(rule) === id)?.user_ids ?? []),
        }))

      if (list_type === Search.people) {
        // A keyword that fits the region's text brings all its staff, one that fits a name just
        // that person.
        const found = rules.flatMap(rule =>
          peopleOf(rule.user_ids).filter(({ name }) => matches(keyword, name, regionText(rule, ''))),
        )
        // A Set compares objects by identity, so somebody with two regions is merged only if
        // peopleOf returns the same object for him both times.
        return [...new Set(found)].map(person => ({ ...person, users: [] }))
      }
      return rules.flatMap(rule => {
        const { province_id, city_id, area_id } = rule
        const name = regionText(rule, '')
        const users = peopleOf(rule.user_ids)
        // One fitting name is enough, and the region is then returned with all its staff, not just
        // the one who fitted.
        if (!matches(keyword, name, ...users.map(user => user.name))) return []
        return { id: regionIdOf(rule), name, region_name: name, province_id, city_id, area_id, users }
      })
    },
  )

  api.post(
    '/manage/clue/regionPolicy/addOrUpdate',
    'clue_setting',
    { region_ids: regionField, user_ids: read.ids() },
    ({ region_ids, user_ids }, call) => {
      if (!region_ids.province_id) throw refuse('请选择区域')
      checkColleagues(call, user_ids)
      const rules = regionRules(call.db)
      const region = { company_id: call.company.id, ...region_ids }
      // Matches on company and all levels of the region, so a province and a city within it have
      // separate rules. Saving a region again replaces its staff as a whole.
      const known = rules.find(region)
      if (known) rules.update(known.id, { user_ids })
      else rules.insert({ ...region, user_ids })
    },
  )
}

import type {
  ClueConfig,
  PoolLimitRow,
  RegionPolicyNode,
  TypePolicyRecord,
  TypePolicyRow,
} from '../../src/store/records/clues'
import type { Person } from '../../src/store/records/common'
import { own, refuse, type Api, type Call } from '../frame/api'
import { matches } from '../frame/pages'
import * as read from '../frame/read'
import { clueTypesOf } from '../model/clue-fields'
import { restartRecycling } from '../model/clue-life'
import {
  changeNotices,
  changeRules,
  regionRules,
  rulesFor,
  rulesOf,
  type ClueRules,
  type RegionRule,
} from '../model/clue-rules'
import { ClueType, clueTypes } from '../model/clues'
import { colleague, departments, named, staffOf } from '../model/organisation'
import { regionField, regionText } from '../model/region-choice'
import { partsOf } from '../model/regions'

const path = '/manage/clue'

const onOrOff = read.oneOf([0, 1]).optional()
const noticeFields = {
  grab_remind: onOrOff,
  assign_remind: onOrOff,
  recycle_remind: onOrOff,
  daily_remind: onOrOff,
  week_remind: onOrOff,
}
const ruleFields = {
  ...noticeFields,
  recycle_day: read.oneOf([0, 3, 7, 14, 30]).optional(),
  grab_limit: onOrOff,
  add_helper: onOrOff,
}

const typeField = read.oneOf(Object.values(ClueType)).required('请选择线索类型')
const helperRuleFields = {
  type: typeField,
  user_ids: read.ids(),
  auto_assign: read.oneOf([0, 1]).or(0),
  auto_user_ids: read.ids(),
}

/** Who searches the regions' staff: the settings want the regions, the assignment wants the people. */
const Search = { regions: 2, people: 3 } as const
const regionQuery = {
  list_type: read.oneOf([1, Search.regions, Search.people]).optional(),
  region_pid: read.id().or(0),
  keyword: read.text(100),
}

const config = (rules: ClueRules): ClueConfig => {
  const { id, recycle_day, grab_limit, add_helper } = rules
  const { grab_remind, assign_remind, recycle_remind, daily_remind, week_remind } = rules
  return {
    id,
    recycle_day,
    grab_limit,
    add_helper,
    grab_remind,
    assign_remind,
    recycle_remind,
    daily_remind,
    week_remind,
  }
}

/** Those of some people who still work here. */
function peopleFor({ db, company, link }: Call): (ids: number[]) => Person[] {
  const staff = staffOf(db, company.id).map(({ user_id, name, picture }) => ({
    id: user_id,
    name,
    picture_url: link(picture),
  }))
  return ids => ids.flatMap(id => staff.find(person => person.id === id) ?? [])
}

function checkStaff({ db, company }: Call, ids: number[]): void {
  for (const id of ids) colleague(db, company.id, id)
}

const regionIdOf = ({ province_id, city_id, area_id }: RegionRule) => area_id || city_id || province_id

function declareSwitches(api: Api): void {
  api.get(`${path}/config/detail`, 'clue_use', {}, (_, { db, company }) => config(rulesOf(db, company.id)))
  api.post(`${path}/config/addOrUpdate`, 'clue_setting', ruleFields, (changes, call) => {
    const { recycle_day } = rulesOf(call.db, call.company.id)
    changeRules(call.db, call.company.id, changes)
    if ((changes.recycle_day ?? recycle_day) !== recycle_day) restartRecycling(call)
  })

  api.get(`${path}/pConfig/detail`, 'clue_use', {}, (_, { db, company, user }) =>
    config(rulesFor(db, company.id, user.id)),
  )
  api.post(`${path}/pConfig/addOrUpdate`, 'clue_use', noticeFields, (changes, { db, company, user }) =>
    changeNotices(db, company.id, user.id, changes),
  )
}

function declarePoolLimits(api: Api): void {
  api.get(`${path}/config/getPoolLimit`, 'clue_use', {}, (_, { db, company }): PoolLimitRow[] => {
    const all = departments(db).list({ company_id: company.id })
    const { pool_limits } = rulesOf(db, company.id)
    return clueTypesOf(company).map(type => ({
      type,
      type_name: clueTypes[type]!,
      dept_list: named(all, pool_limits[type] ?? []),
    }))
  })

  api.post(
    `${path}/config/setPoolLimit`,
    'clue_setting',
    { type: typeField, dept_ids: read.ids() },
    ({ type, dept_ids }, { db, company }) => {
      for (const id of dept_ids) own(departments(db), id, company, '部门不存在或已删除')
      changeRules(db, company.id, {
        pool_limits: { ...rulesOf(db, company.id).pool_limits, [type]: dept_ids },
      })
    },
  )
}

function declareDefaultHelpers(api: Api): void {
  api.get(`${path}/typePolicy/getPageList`, 'clue_use', {}, (_, call): { list: TypePolicyRow[] } => {
    const { helper_rules } = rulesOf(call.db, call.company.id)
    const peopleOf = peopleFor(call)
    return {
      list: clueTypesOf(call.company).flatMap(type => {
        const rule = helper_rules[type]
        if (!rule) return []
        const names = peopleOf(rule.user_ids).map(({ name }) => name)
        return { type, type_name: clueTypes[type]!, stat_user: names.length, user_desc: names.join('、') }
      }),
    }
  })

  // The page of a customer's collaborators offers the same people.
  api.get(
    `${path}/typePolicy/detail`,
    ['clue_use', 'customer_use'],
    { type: typeField },
    ({ type }, call): TypePolicyRecord => {
      const rule = rulesOf(call.db, call.company.id).helper_rules[type]
      const peopleOf = peopleFor(call)
      return {
        type,
        type_name: clueTypes[type]!,
        user_list: peopleOf(rule?.user_ids ?? []),
        auto_assign: rule?.auto_assign ?? 1,
        auto_user_list: peopleOf(rule?.auto_user_ids ?? []),
      }
    },
  )

  api.post(`${path}/typePolicy/addOrUpdate`, 'clue_setting', helperRuleFields, ({ type, ...rule }, call) => {
    const { db, company } = call
    checkStaff(call, [...rule.user_ids, ...rule.auto_user_ids])
    changeRules(db, company.id, { helper_rules: { ...rulesOf(db, company.id).helper_rules, [type]: rule } })
  })
}

function declareRegionStaff(api: Api): void {
  api.get(
    `${path}/regionPolicy/getList`,
    'clue_use',
    regionQuery,
    ({ list_type, region_pid, keyword }, call): RegionPolicyNode[] => {
      const peopleOf = peopleFor(call)
      const rules = regionRules(call.db).list({ company_id: call.company.id })
      if (!keyword)
        return partsOf(region_pid).map(({ id, name }) => ({
          id,
          name,
          users: peopleOf(rules.find(rule => regionIdOf(rule) === id)?.user_ids ?? []),
        }))

      if (list_type === Search.people) {
        const found = rules.flatMap(rule =>
          peopleOf(rule.user_ids).filter(({ name }) => matches(keyword, name, regionText(rule, ''))),
        )
        return [...new Set(found)].map(person => ({ ...person, users: [] }))
      }
      return rules.flatMap(rule => {
        const { province_id, city_id, area_id } = rule
        const name = regionText(rule, '')
        const users = peopleOf(rule.user_ids)
        if (!matches(keyword, name, ...users.map(user => user.name))) return []
        return { id: regionIdOf(rule), name, region_name: name, province_id, city_id, area_id, users }
      })
    },
  )

  api.post(
    `${path}/regionPolicy/addOrUpdate`,
    'clue_setting',
    { region_ids: regionField, user_ids: read.ids() },
    ({ region_ids, user_ids }, call) => {
      if (!region_ids.province_id) throw refuse('请选择区域')
      checkStaff(call, user_ids)
      const rules = regionRules(call.db)
      const region = { company_id: call.company.id, ...region_ids }
      const known = rules.find(region)
      if (known) rules.update(known.id, { user_ids })
      else rules.insert({ ...region, user_ids })
    },
  )
}

export default (api: Api): void => {
  declareSwitches(api)
  declarePoolLimits(api)
  declareDefaultHelpers(api)
  declareRegionStaff(api)
}

import type { TypePolicyRecord, TypePolicyRow } from '../../src/store/records/clues'
import { type Api } from '../frame/api'
import * as read from '../frame/read'
import { clueTypeField, clueTypesOf } from '../model/clue-fields'
import { changeRules, presentPeople, rulesOf } from '../model/clue-rules'
import { clueTypeNames } from '../model/clues'
import { checkColleagues } from '../model/organisation'

const helperRuleFields = {
  type: clueTypeField,
  user_ids: read.ids(),
  auto_assign: read.oneOf([0, 1]).or(0),
  auto_user_ids: read.ids(),
}

export default (api: Api): void => {
  api.get('/manage/clue/typePolicy/getPageList', 'clue_use', {}, (_, call): { list: TypePolicyRow[] } => {
    const { helper_rules } = rulesOf(call.db, call.company.id)
    const peopleOf = presentPeople(call)
    return {
      list: clueTypesOf(call.company).flatMap(type => {
        const rule = helper_rules[type]
        if (!rule) return []
        const names = peopleOf(rule.user_ids).map(({ name }) => name)
        return { type, type_name: clueTypeNames[type]!, stat_user: names.length, user_desc: names.join('、') }
      }),
    }
  })

  // The page of a customer's collaborators offers the same people.
  api.get(
    '/manage/clue/typePolicy/detail',
    ['clue_use', 'customer_use'],
    { type: clueTypeField },
    ({ type }, call): TypePolicyRecord => {
      const rule = rulesOf(call.db, call.company.id).helper_rules[type]
      const peopleOf = presentPeople(call)
      return {
        type,
        type_name: clueTypeNames[type]!,
        user_list: peopleOf(rule?.user_ids ?? []),
        auto_assign: rule?.auto_assign ?? 1,
        auto_user_list: peopleOf(rule?.auto_user_ids ?? []),
      }
    },
  )

  api.post(
    '/manage/clue/typePolicy/addOrUpdate',
    'clue_setting',
    helperRuleFields,
    ({ type, ...rule }, call) => {
      const { db, company } = call
      checkColleagues(call, [...rule.user_ids, ...rule.auto_user_ids])
      changeRules(db, company.id, { helper_rules: { ...rulesOf(db, company.id).helper_rules, [type]: rule } })
    },
  )
}

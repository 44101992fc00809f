/*
 * Reads and saves the rules for leads: the company's switches, each user's own notices and the
 * departments that may use the pool for a type of lead. Reading asks for clue_use, and changing
 * what holds for the company asks for clue_setting, while users save their own notices with
 * clue_use. A new recycling period also restarts the recycling.
 */
import type { ClueConfig, PoolLimitRow } from '../../src/store/records/clues'
import { refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { clueTypeField, clueTypesOf } from '../model/clue-fields'
import { restartRecycling } from '../model/clue-life'
import {
  changeNotices,
  changeRules,
  poolDepartments,
  rulesFor,
  rulesOf,
  type ClueRules,
} from '../model/clue-rules'
import { clueTypeNames } from '../model/clues'
import { checkDepartments } from '../model/organisation'

const onOrOff = read.oneOf([0, 1])
const noticeFields = {
  grab_remind: onOrOff,
  assign_remind: onOrOff,
  recycle_remind: onOrOff,
  daily_remind: onOrOff,
  week_remind: onOrOff,
}
const ruleFields = { ...noticeFields, recycle_day: read.oneOf([0, 3, 7, 14, 30]), grab_limit: onOrOff }
/** The switch of the default collaborators is saved alone, the other rules all together. */
const companyFields = read.ifSent({ ...ruleFields, add_helper: onOrOff })

/**
 * Names each field so that the other rules, pool_limits among them, stay out of the reply.
 */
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

function declareSwitches(api: Api): void {
  api.get('/manage/clue/config/detail', 'clue_use', {}, (_, { db, company }) =>
    config(rulesOf(db, company.id)),
  )
  api.post('/manage/clue/config/addOrUpdate', 'clue_setting', companyFields, (changes, call) => {
    // A body must have all of ruleFields or at least add_helper. An add_helper of 0 passes, as
    // only undefined counts as not sent, while grab_limit alone is refused.
    const isWhole = Object.keys(ruleFields).every(name => name in changes)
    if (!isWhole && changes.add_helper === undefined) throw refuse('线索规则不完整')
    // The old period has to be read before changeRules replaces it. Going from 14 to 7 restarts
    // the recycling; sending 14 again or no recycle_day does not.
    const { recycle_day } = rulesOf(call.db, call.company.id)
    changeRules(call.db, call.company.id, changes)
    if ((changes.recycle_day ?? recycle_day) !== recycle_day) restartRecycling(call)
  })

  api.get('/manage/clue/pConfig/detail', 'clue_use', {}, (_, { db, company, user }) =>
    config(rulesFor(db, company.id, user.id)),
  )
  // Only noticeFields are read here, so a user can't change the company's recycling or grab limit
  // this way.
  api.post('/manage/clue/pConfig/addOrUpdate', 'clue_use', noticeFields, (changes, { db, company, user }) =>
    changeNotices(db, company.id, user.id, changes),
  )
}

function declarePoolLimits(api: Api): void {
  api.get('/manage/clue/config/getPoolLimit', 'clue_use', {}, (_, { db, company }): PoolLimitRow[] =>
    clueTypesOf(company).map(type => ({
      type,
      type_name: clueTypeNames[type]!,
      dept_list: poolDepartments(db, company.id, type).map(({ id, name }) => ({ id, name })),
    })),
  )

  api.post(
    '/manage/clue/config/setPoolLimit',
    'clue_setting',
    { type: clueTypeField, dept_ids: read.ids() },
    ({ type, dept_ids }, call) => {
      const { db, company } = call
      // The departments are checked before anything is saved.
      checkDepartments(call, dept_ids)
      // The limits are saved as one object, so the other types must be copied along. With type 1
      // limited to department 9, limiting type 2 to department 1 keeps both entries.
      changeRules(db, company.id, {
        pool_limits: { ...rulesOf(db, company.id).pool_limits, [type]: dept_ids },
      })
    },
  )
}

export default (api: Api): void => {
  declareSwitches(api)
  declarePoolLimits(api)
}

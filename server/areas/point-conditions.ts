/*
 * Keeps the condition tasks, which pay by range: either the range of a contract's amount or the
 * range between two lead tasks. Each condition holds a list of versions, and a save appends one
 * instead of changing the last, so the log can show them all. Bounds of contract conditions are
 * stored in cents and turned back for replies; versionOf and rangesOf are the two sides of that
 * conversion and must stay in step.
 */
import type { ConditionLog, ConditionRange, ConditionTask } from '../../src/store/records/tasks'
import { fromCents, toCents } from '../../src/utils/money'
import { PointSettingType } from '../../src/utils/task-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { day, daysFrom, stamp } from '../frame/time'
import { namesOf } from '../model/organisation'
import { conditions, effectiveFrom, type Condition, type ConditionVersion } from '../model/point-settings'
import { clueTasks, fixedTask } from '../model/point-tasks'
import { rolePointFields } from './points/fields'
import { setting, taskAmong } from './points/look-ups'

const kindField = { type: read.oneOf([PointSettingType.clue, PointSettingType.contract]) }
/**
 * An empty bound counts as 0. The function gives min and max a reader each.
 */
const bound = () => read.decimal(0, 999_999_999.99).called('任务要求').or(0)
const saveFields = {
  ...kindField,
  id: read.id().optional(),
  start_integral_setting_id: read.id().optional(),
  end_integral_setting_id: read.id().optional(),
  effective_time: read.date().called('生效日期'),
  data: read
    .list(read.record({ min: bound(), max: bound(), ...rolePointFields }), 50)
    .required('请添加并填写任务要求'),
}
type Saved = read.Input<typeof saveFields>

const findCondition = ({ db, company }: Call, id: number) =>
  own(conditions(db), id, company, '条件任务不存在或已删除')

/**
 * Contract conditions have no tasks, which is stored as 0 and 0. For leads both tasks must be
 * given, must differ and are looked up among clueTasks.
 */
function tasksBetween({ type, start_integral_setting_id: start, end_integral_setting_id: end }: Saved) {
  if (type === PointSettingType.contract) return { start_task_id: 0, end_task_id: 0 }
  if (!start || !end) throw refuse('请选择任务')
  if (start === end) throw refuse('开始任务和结束任务不能相同')
  return { start_task_id: taskAmong(clueTasks, start).id, end_task_id: taskAmong(clueTasks, end).id }
}

function versionOf(input: Saved, { user, now }: Call): ConditionVersion {
  // A contract bound of 5000 is stored as 500000, while a bound between lead tasks stays the
  // number that was entered.
  const stored = (bound: number) => (input.type === PointSettingType.contract ? toCents(bound) : bound)
  return {
    ...tasksBetween(input),
    ranges: input.data.map(range => ({ ...range, min: stored(range.min), max: stored(range.max) })),
    effective_time: effectiveFrom(input.effective_time || day(daysFrom(now, 1)), now),
    user_id: user.id,
    created_at: stamp(now),
  }
}

function rangesOf({ kind }: Condition, { ranges }: ConditionVersion): ConditionRange[] {
  const shown = (bound: number) => (kind === PointSettingType.contract ? Number(fromCents(bound)) : bound)
  // The id is just the place in the list, counted from 1, so it can name another range after the
  // next save.
  return ranges.map((range, place) => ({
    ...range,
    id: place + 1,
    min: shown(range.min),
    max: shown(range.max),
  }))
}

/** As it was last saved, also before that day has come. */
function conditionReply(condition: Condition): ConditionTask {
  // The assertion holds because a condition is inserted with its first version and saves only add
  // to them.
  const latest = condition.versions.at(-1)!
  const common = {
    id: condition.id,
    effective_time: latest.effective_time,
    info: rangesOf(condition, latest),
  }
  if (condition.kind === PointSettingType.contract) return { ...common, name: '合同金额' }
  const [start, end] = [fixedTask(latest.start_task_id), fixedTask(latest.end_task_id)]
  return {
    ...common,
    name: `${start.name}-${end.name}`,
    start_integral_setting_id: start.id,
    end_integral_setting_id: end.id,
    start_setting: { name: start.name },
    end_setting: { name: end.name },
  }
}

export default (api: Api): void => {
  api.get('/manage/integral/setting/conditionList', setting, kindField, ({ type }, { db, company }) =>
    conditions(db).list({ company_id: company.id, kind: type }).map(conditionReply),
  )

  api.get(
    '/manage/integral/setting/conditionLogList',
    setting,
    { id: read.id() },
    ({ id }, call): ConditionLog[] => {
      const condition = findCondition(call, id)
      const nameOf = namesOf(call.db, call.company.id)
      // Reversing works in place, so a copy is turned round; conditionReply relies on the newest
      // version being last.
      return [...condition.versions].reverse().map(version => ({
        user_name: nameOf(version.user_id),
        created_at: version.created_at,
        effective_time: version.effective_time,
        logs: rangesOf(condition, version),
      }))
    },
  )

  api.post('/manage/integral/setting/conditionUpdate', setting, saveFields, (input, call) => {
    const { db, company } = call
    const known = input.id ? findCondition(call, input.id) : undefined
    // The kind decides how the bounds of all versions are read. Were it to change, older amounts
    // in cents would be shown as plain numbers, or the reverse.
    if (known && known.kind !== input.type) throw refuse('不能更改条件任务的类型')
    // The new version is built, with its checks of the tasks, before anything is written, so a
    // refusal leaves the condition as it was.
    const versions = [...(known?.versions ?? []), versionOf(input, call)]
    if (known) conditions(db).update(known.id, { versions })
    const { id } = known ?? conditions(db).insert({ company_id: company.id, kind: input.type, versions })
    return { id }
  })

  // The versions are part of the condition's row, so its log goes with it.
  api.post('/manage/integral/staffSetting/conditionDelete', setting, { id: read.id() }, ({ id }, call) =>
    conditions(call.db).remove(findCondition(call, id).id),
  )
}

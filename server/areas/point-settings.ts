/*
 * Lets a company switch its tasks on and off and set the points they pay. Nothing is overwritten:
 * a change of points adds a row with the day from which it holds, and the log reads the same rows
 * backwards. Switching off is stored as a row too, in closedTasks, and switching on removes it.
 * The calls that change or log one task go through settingKey, which accepts only tasks that have
 * points of their own.
 */
import type { Named } from '../../src/store/records/common'
import type { PointSettingLog, PointTask } from '../../src/store/records/tasks'
import { PointSettingType, TaskModule, TaskSwitch } from '../../src/utils/task-codes'
import type { Api, Call } from '../frame/api'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { namesOf } from '../model/organisation'
import { closedTasks, effectiveFrom, isOpen, pointChanges, rolePoints } from '../model/point-settings'
import { clueTasks, hasOwnPoints, iconPath, tasksOf, type TaskDefinition } from '../model/point-tasks'
import { rolePointFields } from './points/fields'
import { setting, taskAmong, use } from './points/look-ups'

const ofTask = { integral_setting_id: read.id() }
/**
 * The type can only be the one for leads, so its presence alone tells the list call to answer with
 * clueTasks.
 */
const listFields = { type: read.oneOf([TaskModule.clue]).optional() }
const kindFields = { type: read.oneOf(Object.values(PointSettingType)) }
const switchFields = { ...ofTask, is_open: read.oneOf(Object.values(TaskSwitch)) }
const changeFields = { ...ofTask, ...rolePointFields, effective_time: read.date().called('生效日期') }

/** What names the task among the company's settings. */
const settingKey = ({ db, company }: Call, id: number) => ({
  company_id: company.id,
  task_id: taskAmong(tasksOf(db, company.id).filter(hasOwnPoints), id).id,
})

/** The settings show the latest change, also before its day has come. */
function settingOf({ db, company, link }: Call, task: TaskDefinition): PointTask {
  // Without a change so far, the reply falls back on the task's default points and on the day the
  // company was created, cut from the first ten characters of its time stamp.
  const latest = pointChanges(db).list({ company_id: company.id, task_id: task.id }).at(-1)
  return {
    integral_setting_id: task.id,
    name: task.name,
    description: task.description,
    icon_url: link(iconPath(task)),
    type: task.module,
    role_type: task.roles.join(),
    is_open: isOpen(db, company.id, task.id) ? TaskSwitch.on : TaskSwitch.off,
    effective_time: latest?.effective_time ?? company.created_at.slice(0, 10),
    ...rolePoints(latest ?? task.defaults),
  }
}

export default (api: Api): void => {
  api.get('/manage/integral/setting/list', [use, setting], listFields, ({ type }, { db, company }): Named[] =>
    (type ? clueTasks : tasksOf(db, company.id)).map(({ id, name }) => ({ id, name })),
  )

  api.get('/manage/integral/setting/detail', setting, kindFields, ({ type }, call): PointTask[] =>
    tasksOf(call.db, call.company.id)
      .filter(({ kind }) => kind === type)
      .map(task => settingOf(call, task)),
  )

  api.post(
    '/manage/integral/setting/updateStatus',
    setting,
    switchFields,
    ({ integral_setting_id, is_open }, call) => {
      const key = settingKey(call, integral_setting_id)
      // A task counts as open as long as it has no row here. Repeating a switch does nothing:
      // turning a task off twice leaves one row, so turning it on once is enough.
      const closed = closedTasks(call.db).find(key)
      if (closed && is_open === TaskSwitch.on) closedTasks(call.db).remove(closed.id)
      if (!closed && is_open === TaskSwitch.off) closedTasks(call.db).insert(key)
    },
  )

  api.post('/manage/integral/setting/update', setting, changeFields, (input, call) => {
    // The sent date goes through effectiveFrom with the current time, so the stored day may differ
    // from the one in the form.
    pointChanges(call.db).insert({
      ...settingKey(call, input.integral_setting_id),
      ...rolePoints(input),
      effective_time: effectiveFrom(input.effective_time, call.now),
      user_id: call.user.id,
      created_at: stamp(call.now),
    })
  })

  api.get(
    '/manage/integral/setting/logList',
    setting,
    ofTask,
    ({ integral_setting_id }, call): PointSettingLog[] => {
      const nameOf = namesOf(call.db, call.company.id)
      // The key is resolved before the log is read, so the id is held against the company's own
      // tasks first.
      const changes = pointChanges(call.db).list(settingKey(call, integral_setting_id))
      return changes.reverse().map(change => ({
        integral_setting_id,
        user_name: nameOf(change.user_id),
        created_at: change.created_at,
        effective_time: change.effective_time,
        ...rolePoints(change),
      }))
    },
  )
}

/*
 * Keeps a company's groupings, each of which ties basic tasks to departments and single people.
 * `simpleRecords` runs the list, detail, save and delete calls; this code supplies its hooks. On
 * saving, `derive` turns the sent scope into id lists and `check` vets the tasks, while
 * `groupingReply` shapes what is shown. A new company starts with one grouping that covers its
 * root department.
 */
import type { Named } from '../../src/store/records/common'
import type { StaffGrouping } from '../../src/store/records/tasks'
import { Task } from '../../src/utils/task-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { checkColleagues, checkDepartments, departments, rootOf, staffOf } from '../model/organisation'
import { basicTasks } from '../model/point-tasks'
import { groupings, staffIn, type Grouping } from '../model/task-groupings'
import { setting, taskAmong } from './points/look-ups'

/** Empty texts stand for the whole company, empty lists for nobody. */
const scopeField = () => read.ids().or('everybody')
/**
 * Reached with 'everybody' when just one of the two fields was empty text; that field then adds
 * nobody and the other one decides.
 */
const listed = (sent: number[] | 'everybody') => (sent === 'everybody' ? [] : sent)

/** Departments that were deleted and people who have left are no longer part of it. */
function groupingReply(grouping: Grouping, { db, link }: Call) {
  const { id, company_id, name, integral_setting_ids } = grouping
  // The ids are filtered for the reply alone; the stored grouping is not changed by reading it.
  const inside = departments(db).list({ company_id }, ({ id }) => grouping.department_ids.includes(id))
  const named = staffOf(db, company_id).filter(({ user_id }) => grouping.user_ids.includes(user_id))
  const reply: Named & StaffGrouping = {
    id,
    name,
    integral_setting_ids,
    department_ids: inside.map(({ id }) => id),
    user_ids: named.map(({ user_id }) => user_id),
    departments: inside.map(({ id, name }) => ({ id, name })),
    users: named.map(({ user_id, name, picture }) => ({ id: user_id, name, picture_url: link(picture) })),
  }
  // `people_num` counts whom `staffIn` finds for the grouping, whereas `users` holds those named
  // singly. A grouping made of departments alone can thus show no users and still count many
  // people.
  return { ...reply, num: integral_setting_ids.length, people_num: staffIn(db, grouping).length }
}

export default (api: Api): void => {
  api.onNewCompany(({ db, company }) => {
    groupings(db).insert({
      company_id: company.id,
      name: '全员日常任务',
      integral_setting_ids: [Task.newClue, Task.followClue, Task.convertClue],
      department_ids: [rootOf(db, company.id).id],
      user_ids: [],
    })
  })

  simpleRecords(api, {
    rows: groupings,
    title: '分组',
    needs: { view: setting, change: setting },
    calls: {
      list: '/manage/integral/staffSetting/list',
      detail: '/manage/integral/staffSetting/detail',
      save: '/manage/integral/staffSetting/addOrUpdate',
      remove: '/manage/integral/staffSetting/delete',
    },
    unpaged: true,
    show: groupingReply,
    fields: { integral_setting_ids: read.ids(50) },
    extras: { department_ids: scopeField(), user_ids: scopeField() },
    blank: () => ({ integral_setting_ids: [], department_ids: [], user_ids: [] }),
    derive(_, sent, call) {
      const { db, company } = call
      // The whole company is stored as its root department, the same form `onNewCompany` writes,
      // and this takes both fields to be empty text.
      if (sent.department_ids === 'everybody' && sent.user_ids === 'everybody')
        return { department_ids: [rootOf(db, company.id).id], user_ids: [] }
      // Departments as empty text with users [7] become [] and [7], so the grouping holds person 7
      // and not everybody.
      const scope = { department_ids: listed(sent.department_ids), user_ids: listed(sent.user_ids) }
      checkDepartments(call, scope.department_ids)
      checkColleagues(call, scope.user_ids)
      return scope
    },
    check({ integral_setting_ids }) {
      if (!integral_setting_ids.length) throw refuse('请选择初始任务')
      // The result is not needed: the look-up is made so that an id outside the basic tasks is
      // turned down.
      for (const id of integral_setting_ids) taskAmong(basicTasks, id)
    },
  })
}

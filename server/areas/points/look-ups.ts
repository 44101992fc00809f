import type { Person } from '../../../src/store/records/common'
import { refuse, type Call } from '../../frame/api'
import * as read from '../../frame/read'
import { day } from '../../frame/time'
import { members } from '../../model/organisation'
import { pointsOn } from '../../model/point-settings'
import { iconPath, tasksOf, type TaskDefinition } from '../../model/point-tasks'
import { visiblePeople } from '../../model/scopes'

export const use = 'task_integral_use'
export const setting = 'task_integral_setting'

export const whoseField = { user_id: read.id().optional() }

/** The person whose points are asked for: the user himself, or somebody of his team. */
export function chosenPerson(call: Call, user_id = call.user.id): number {
  if (user_id !== call.user.id && !visiblePeople(call, 'task_integral').has(user_id))
    throw refuse('您没有权限查看该员工的积分')
  return user_id
}

export function taskAmong(tasks: TaskDefinition[], id: number): TaskDefinition {
  const task = tasks.find(task => task.id === id)
  if (!task) throw refuse('任务不存在或已删除')
  return task
}

export const companyTask = ({ db, company }: Call, id: number) => taskAmong(tasksOf(db, company.id), id)

/** A task with the points that it pays on a day. */
export const taskHead = ({ db, company, now, link }: Call, task: TaskDefinition, date = day(now)) => ({
  name: task.name,
  description: task.description,
  icon_url: link(iconPath(task)),
  ...pointsOn(db, company.id, task, date),
})

/** Looks up the company's people, those who left included. */
export function personFinder({ db, company, link }: Call): (id: number) => Person {
  const all = members(db).list({ company_id: company.id })
  return id => {
    const { name = '', picture = '' } = all.find(({ user_id }) => user_id === id) ?? {}
    return { id, name, picture_url: link(picture) }
  }
}

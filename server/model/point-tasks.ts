import { CONVERSION_STAGE, SystemTagType } from '../../src/utils/clue-codes'
import { EarnerRole, PointSettingType, Task, TaskModule } from '../../src/utils/task-codes'
import type { Database } from '../frame/database'
import { tagsOf, type SystemTag } from './system-tags'

// The tasks that earn points. Their ids mean the same in every company, because the app opens a task's page by its id.

/** What each role earns per time. */
export interface RolePoints {
  founder_integral: number
  follower_integral: number
  collaborator_integral: number
}

export interface TaskDefinition {
  id: number
  /** A `PointSettingType`, or `CONDITION_KIND`. */
  kind: number
  /** A `TaskModule`. */
  module: number
  name: string
  description: string
  /** The key of its tile. */
  icon: string
  /** The `EarnerRole`s that earn. */
  roles: number[]
  /** What it pays until the company sets its own points. */
  defaults: RolePoints
}

/** Tasks that only name what the condition tasks pay; they have no points and no switch of their own. */
const CONDITION_KIND = 0

export const BonusTask = { contractAmount: 101, clueCondition: 102, contractCondition: 103 } as const

const STAGE_TASK_BASE = 1000

/** Points of the creator, the follower and the collaborators; a role without a number can't earn. */
type Pay = [creator: number, follower?: number, collaborator?: number]
type Entry = [id: number, module: number, name: string, icon: string, pay: Pay, description: string]

function define(kind: number, [id, module, name, icon, pay, description]: Entry): TaskDefinition {
  const [founder_integral, follower_integral = 0, collaborator_integral = 0] = pay
  const roles = Object.values(EarnerRole).filter((_, place) => pay[place] !== undefined)
  const defaults = { founder_integral, follower_integral, collaborator_integral }
  return { id, kind, module, name, description, icon, roles, defaults }
}

const { clue, customer, service } = TaskModule

const basicEntries: Entry[] = [
  [Task.sweep, clue, '扫楼', 'cleanbuild', [2], '每登记一户扫楼记录计一次'],
  [Task.newClue, clue, '新增线索', 'clue', [10, undefined, 2], '每录入一条线索计一次，重复的手机号不计'],
  [Task.followClue, clue, '跟进线索', 'follow_up', [5, 2, 1], '每写一条线索跟进记录计一次'],
  [Task.convertClue, clue, '转化客户', 'conversion', [30, 20, 10], '每将一条线索转化为客户计一次'],
  [Task.grabClue, clue, '公海抢单', 'grab', [3], '从公海抢到线索计一次，同一条线索只计一次'],
  [Task.signContract, customer, '签订合同', 'contract', [50, 30, 15], '合同生效后计一次'],
  [Task.collect, customer, '合同回款', 'money_back', [20, 10, 5], '回款确认到账后计一次'],
  [Task.newCustomer, customer, '新增客户', 'customer', [10, 5, 2], '每新建一位客户计一次，线索转化的不计'],
  [Task.followCustomer, customer, '跟进客户', 'follow_up', [5, 2, 1], '每写一条客户跟进记录计一次'],
  [Task.finishContract, service, '完成交付', 'delivery', [20, 10, 5], '合同执行完毕后计一次'],
  [Task.newReferrer, service, '发展推荐官', 'referral_officer', [15], '每新增一位推荐官计一次'],
  [Task.newPartner, service, '发展合作伙伴', 'cooperative_partner', [15], '每新增一位合作伙伴计一次'],
  [Task.activateClue, clue, '激活线索', 'activation', [5], '重新激活无效线索计一次，同一条线索只计一次'],
]

/** Those that staff can receive. */
export const basicTasks = basicEntries.map(entry => define(PointSettingType.basic, entry))

const bonusTasks = [
  define(PointSettingType.contract, [
    BonusTask.contractAmount,
    customer,
    '签单金额奖励',
    'contract',
    [5, 3, 1],
    '合同生效后，合同金额每满1万元计一次',
  ]),
  define(CONDITION_KIND, [BonusTask.clueCondition, clue, '条件任务', 'task_integral', [0, 0, 0], '']),
  define(CONDITION_KIND, [BonusTask.contractCondition, customer, '条件签单', 'task_integral', [0, 0, 0], '']),
]

/** Those that have the same definition in every company. */
export const fixedTask = (id: number): TaskDefinition =>
  [...basicTasks, ...bonusTasks].find(task => task.id === id)!

/** Each follow stage of a company is a task of its own. */
export const stageTask = ({ id, name }: Pick<SystemTag, 'id' | 'name'>): TaskDefinition =>
  define(PointSettingType.clue, [
    STAGE_TASK_BASE + id,
    clue,
    `跟进至“${name}”`,
    'stage',
    [2, 5, 1],
    '线索完成该跟进阶段后计一次',
  ])

export const tasksOf = (db: Database, company_id: number): TaskDefinition[] => [
  ...basicTasks,
  ...tagsOf(db, company_id, SystemTagType.stage)
    .filter(({ name }) => name !== CONVERSION_STAGE)
    .map(stageTask),
  ...bonusTasks,
]

/** Looks tasks up by id; what was earned with a stage stays when the stage is deleted. */
export function taskFinder(db: Database, company_id: number): (id: number) => TaskDefinition {
  const tasks = new Map(tasksOf(db, company_id).map(task => [task.id, task]))
  return id => tasks.get(id) ?? stageTask({ id: id - STAGE_TASK_BASE, name: '已删除的阶段' })
}

export const hasOwnPoints = ({ kind }: TaskDefinition): boolean => kind !== CONDITION_KIND

/** The tasks between which a condition can count days: those done on a lead, which a sweep isn't yet. */
export const clueTasks = basicTasks.filter(({ id, module }) => module === clue && id !== Task.sweep)

export const iconPath = ({ icon }: TaskDefinition): string => `tiles/${icon}.svg`

import { EarnerRole, PointSettingType, Task } from '../../src/utils/task-codes'
import { day, stamp } from '../frame/time'
import type { Acting } from './acting'
import { inYuan, isBetween } from './amounts'
import type { Clue } from './clues'
import type { Contract } from './contracts'
import type { Customer } from './customers'
import { memberOf } from './organisation'
import { conditionsOn, isOpen, pointsOn, type ConditionVersion } from './point-settings'
import { BonusTask, fixedTask, stageTask, type RolePoints, type TaskDefinition } from './point-tasks'
import type { SystemTag } from './system-tags'
import { addCompletion, completions } from './task-work'

// Where work becomes points: whatever completes a task calls one of the `reward…` functions when it is done.
// The creator is who did the work; follower and collaborators are those of the lead or customer that it was done for.

/** What was worked on, and who has a part in it. */
interface Work {
  company_id: number
  description: string
  creator_id: number
  follower_id?: number
  collaborator_ids?: number[]
  clue_id?: number
  remark?: string
}

/** Everybody who has a part earns once, by the best of his roles. */
function pay({ db, now }: Acting, task: TaskDefinition, work: Work, points: RolePoints, times = 1): void {
  const { company_id, description, creator_id, follower_id = 0, clue_id = 0, remark = '' } = work
  const shares = [
    [EarnerRole.creator, [creator_id], points.founder_integral],
    [EarnerRole.follower, [follower_id], points.follower_integral],
    [EarnerRole.collaborator, work.collaborator_ids ?? [], points.collaborator_integral],
  ] as const
  const earned = new Map<number, number>()
  for (const [role, user_ids, share] of shares)
    if (task.roles.includes(role))
      for (const user_id of user_ids) earned.set(user_id, Math.max(share * times, earned.get(user_id) ?? 0))

  const done = { company_id, task_id: task.id, clue_id, description, remark, created_at: stamp(now) }
  for (const [user_id, integral] of earned)
    if (memberOf(db, company_id, user_id)?.status === 1) addCompletion(db, { ...done, user_id, integral })
}

/** Pays the task's points of the day, unless it is switched off; answers whether it was on. */
function complete(acting: Acting, task: TaskDefinition, work: Work, times = 1): boolean {
  const { db, now } = acting
  if (!isOpen(db, work.company_id, task.id)) return false
  pay(acting, task, work, pointsOn(db, work.company_id, task, day(now)), times)
  return true
}

/** Of overlapping ranges the first counts; a reversed one holds nothing. */
function payCondition(acting: Acting, task_id: number, work: Work, set: ConditionVersion, value: number) {
  const range = set.ranges.find(({ min, max }) => isBetween(value, min, max))
  if (range) pay(acting, fixedTask(task_id), work, range)
}

/** For work that concerns no lead and no customer. */
export function reward(acting: Acting, task_id: number, company_id: number, description: string): void {
  complete(acting, fixedTask(task_id), { company_id, description, creator_id: acting.user.id })
}

const onClue = (clue: Clue, creator_id: number): Work => ({
  company_id: clue.company_id,
  description: clue.name,
  creator_id,
  follower_id: clue.follower_id,
  collaborator_ids: clue.helper_ids,
  clue_id: clue.id,
})

const DAY = 86_400_000

/** Only follow-ups count again and again: returning a lead and grabbing it once more earns nothing. */
export function rewardClueWork(acting: Acting, task_id: number, clue: Clue): void {
  const { db, now, user } = acting
  const { company_id, id: clue_id } = clue
  const firstTime = (task_id: number) => completions(db).find({ company_id, clue_id, task_id })
  const isRepeat = !!firstTime(task_id)
  if (isRepeat && task_id !== Task.followClue) return
  if (!complete(acting, fixedTask(task_id), onClue(clue, user.id)) || isRepeat) return

  for (const condition of conditionsOn(db, company_id, PointSettingType.clue, day(now))) {
    const start = condition.end_task_id === task_id && firstTime(condition.start_task_id)
    if (!start) continue
    const days = (Date.parse(day(now)) - Date.parse(start.day)) / DAY
    const remark = `从${fixedTask(start.task_id).name}到${fixedTask(task_id).name}用时${days}天`
    payCondition(
      acting,
      BonusTask.clueCondition,
      { ...onClue(clue, clue.creator_id), remark },
      condition,
      days,
    )
  }
}

/** Stages, like conditions, reward the lead's course, so their creator is the one who entered the lead. */
export function rewardStage(acting: Acting, stage: SystemTag, clue: Clue): void {
  complete(acting, stageTask(stage), onClue(clue, clue.creator_id))
}

const forCustomer = (customer: Customer, creator_id: number, remark: string): Work => ({
  company_id: customer.company_id,
  description: customer.name,
  creator_id,
  follower_id: customer.follow_id,
  collaborator_ids: customer.cooperation_user_ids,
  remark,
})

/** The creator is named where an approver, and not he, has the last word. */
export function rewardCustomerWork(
  acting: Acting,
  task_id: number,
  customer: Customer,
  { creator_id = acting.user.id, remark = '' } = {},
): void {
  complete(acting, fixedTask(task_id), forCustomer(customer, creator_id, remark))
}

/** 10,000 yuan. */
const BONUS_STEP_CENTS = 1_000_000

export function rewardContract(acting: Acting, { creator_id, money }: Contract, customer: Customer): void {
  const work = forCustomer(customer, creator_id, `合同金额 ${inYuan(money)}`)
  complete(acting, fixedTask(Task.signContract), work)
  const steps = Math.floor(money / BONUS_STEP_CENTS)
  if (steps) complete(acting, fixedTask(BonusTask.contractAmount), work, steps)
  for (const condition of conditionsOn(
    acting.db,
    work.company_id,
    PointSettingType.contract,
    day(acting.now),
  ))
    payCondition(acting, BonusTask.contractCondition, work, condition, money)
}

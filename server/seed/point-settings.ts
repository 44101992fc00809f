/*
 * Seeds the brand's rules for earning points: dated changes to the points of single tasks,
 * versioned conditions for moving a clue to a customer and for contract amounts, and two groupings
 * that hand tasks to departments and people. Two small helpers build the repeated parts, one the
 * three point amounts and the other who set a rule and when, and their results are spread into
 * each record. The daily round in the points seed is priced from these changes, so it has to run
 * later.
 */
import { toCents } from '../../src/utils/money'
import { PointSettingType, Task } from '../../src/utils/task-codes'
import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { addStarterInstructions, InstructionGroupId, instructions } from '../model/instructions'
import { rootOf } from '../model/organisation'
import { conditions, pointChanges } from '../model/point-settings'
import { BonusTask } from '../model/point-tasks'
import { groupings } from '../model/task-groupings'
import { brand } from './organisation'

export const after = ['organisation']

const pays = (founder_integral: number, follower_integral: number, collaborator_integral: number) => ({
  founder_integral,
  follower_integral,
  collaborator_integral,
})

export default ({ db, now }: Seeding): void => {
  const company_id = brand
  // A rule is recorded at 17:35 and takes effect the next day: one set 75 days ago has an
  // effective date 74 days ago.
  const setBy = (user_id: number, daysAgo: number) => ({
    user_id,
    created_at: stamp(daysFrom(now, -daysAgo, '17:35')),
    effective_time: day(daysFrom(now, 1 - daysAgo)),
  })

  // newClue has three entries, oldest first, so its founder points go from 5 to 8 to 10. Work has
  // to be priced by its own date, not by the latest entry.
  for (const change of [
    { task_id: Task.newClue, ...setBy(7, 200), ...pays(5, 0, 1) },
    { task_id: Task.newClue, ...setBy(18, 120), ...pays(8, 0, 2) },
    { task_id: Task.newClue, ...setBy(7, 75), ...pays(10, 0, 2) },
    { task_id: Task.signContract, ...setBy(7, 90), ...pays(60, 30, 15) },
    { task_id: BonusTask.contractAmount, ...setBy(18, 90), ...pays(6, 3, 1) },
  ])
    pointChanges(db).insert({ company_id, ...change })

  const toCustomer = { start_task_id: Task.newClue, end_task_id: Task.convertClue }
  // Replaces the single 0 to 7 band of the older version with two. The bounds are whole numbers
  // and the bands must not overlap: 3 belongs to the first, 4 to the second.
  const quickly = [
    { min: 0, max: 3, ...pays(30, 50, 10) },
    { min: 4, max: 7, ...pays(15, 25, 5) },
  ]
  conditions(db).insert({
    company_id,
    kind: PointSettingType.clue,
    versions: [
      { ...setBy(7, 150), ...toCustomer, ranges: [{ min: 0, max: 7, ...pays(10, 20, 5) }] },
      { ...setBy(18, 40), ...toCustomer, ranges: quickly },
    ],
  })
  // Bounds are in cents. The first band ends at 4,999,999 and the second starts at 5,000,000, so
  // no amount falls between them.
  const ranges = [
    { min: toCents(20_000), max: toCents(49_999.99), ...pays(40, 20, 10) },
    { min: toCents(50_000), max: toCents(1_000_000), ...pays(100, 50, 20) },
  ]
  conditions(db).insert({
    company_id,
    kind: PointSettingType.contract,
    versions: [{ ...setBy(7, 150), start_task_id: 0, end_task_id: 0, ranges }],
  })

  groupings(db).insert({
    company_id,
    name: '全员日常任务',
    integral_setting_ids: [Task.newClue, Task.followClue],
    department_ids: [rootOf(db, brand).id],
    user_ids: [],
  })
  // Has a fixed id and names people as well as a department. User 15, the part-timer of the points
  // seed, is listed here and does exactly these four tasks there.
  groupings(db).insert({
    id: 101,
    company_id,
    name: '销售一线（含兼职顾问）',
    integral_setting_ids: [Task.newClue, Task.followClue, Task.convertClue, Task.grabClue],
    department_ids: [6],
    user_ids: [7, 5, 15, 16],
  })

  addStarterInstructions(db, brand)
  for (const name of ['新品色卡上墙', '周末团购会邀约到店并拍摄签到墙合影', '样板间清洁检查'])
    instructions(db).insert({ company_id, name, type: InstructionGroupId.custom })
}

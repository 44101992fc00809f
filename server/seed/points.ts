/*
 * Writes a diary of received and completed tasks for the brand's regulars, one part-timer and two
 * people at the store. For each working day a plan is computed from the person's place in the list
 * and the day's distance from today, with no randomness. The diary then backdates the receipt,
 * looks up the points valid on that day and adds the completions. Point settings, clues and
 * customers must already exist, since prices and descriptions are read from them.
 */
import { Task } from '../../src/utils/task-codes'
import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { clues } from '../model/clues'
import { customers } from '../model/customers'
import { pointsOn } from '../model/point-settings'
import { fixedTask } from '../model/point-tasks'
import { addCompletion, receive } from '../model/task-work'
import { atWork, inTurn } from './customers'
import { brand, store } from './organisation'

// Customers, contracts and collections have earned their points as they were seeded; this adds the daily round.

export const after = ['point-settings', 'contracts']

const partTimer = 15
/**
 * Place in this list feeds the arithmetic of ordinaryDay, so reordering it changes everybody's
 * history. The part-timer is left out and gets just the three days at the end.
 */
const regulars = [7, 18, 5, 16, 101, 102, 103, 104, 105, 106, 107, 108]
const { sweep, newClue, followClue, convertClue, grabClue } = Task
const { newCustomer, followCustomer, newReferrer, newPartner, activateClue } = Task
const sideTasks = [sweep, newClue, convertClue, grabClue, newCustomer, followCustomer]
const rareTasks = [newReferrer, newPartner, activateClue]

/** Every day of the last two weeks, and every fourth before that, back into the month before last. */
const workDays = Array.from({ length: 66 }, (_, daysAgo) => daysAgo).filter(ago => ago < 14 || ago % 4 === 0)

type Plan = [task_id: number, received: number, done: number]

/**
 * Loads a company's names once and returns a writer that keeps its own turn counter. The counter
 * runs on across people and days, so successive completions get different descriptions and times.
 */
function diaryOf(seeding: Seeding, company_id: number) {
  const { db, now } = seeding
  const clueNames = clues(db)
    .list({ company_id })
    .map(({ name }) => name)
  const customerNames = customers(db)
    .list({ company_id })
    .map(({ name }) => name)
  let turn = 0
  return (user_id: number, daysAgo: number, plans: Plan[]) => {
    const date = day(daysFrom(now, -daysAgo))
    for (const [task_id, received, done] of plans) {
      // Tasks are received under a clock set back to the day in question, before any completion of
      // that day is added.
      receive({ db, now: daysFrom(now, -daysAgo), user: { id: user_id } }, company_id, task_id, received)
      // Priced by the day of the work: a newClue from 64 days ago and one from today both fall
      // after the last change and earn 10.
      const integral = pointsOn(db, company_id, fixedTask(task_id), date).founder_integral
      const names = task_id === newCustomer || task_id === followCustomer ? customerNames : clueNames
      for (let time = 0; time < done; time++) {
        const at = stamp(atWork(seeding, user_id, daysAgo, ++turn).now)
        // Just after midnight the work of today would slip into yesterday.
        const created_at = at < date ? stamp(now) : at
        // A company without clues or customers yields no name, and the description is then left
        // empty.
        const description = inTurn(names, turn * 7) ?? ''
        addCompletion(db, {
          company_id,
          user_id,
          task_id,
          integral,
          description,
          created_at,
          clue_id: 0,
          remark: '',
        })
      }
    }
  }
}

/**
 * Place 1 three days ago gives mood 5 + 21 + 3 = 29. So followClue is done 3 times though 2 were
 * received, the side task stays undone because 29 % 5 is 4, and a rare task is added because 1 + 3
 * divides by 4.
 */
function ordinaryDay(place: number, daysAgo: number): Plan[] {
  const mood = place * 5 + daysAgo * 7 + ((place * daysAgo) % 5)
  const plans: Plan[] = [
    [followClue, 2, 1 + (mood % 3)],
    [inTurn(sideTasks, mood)!, 1, mood % 5 === 4 ? 0 : 1],
  ]
  return (place + daysAgo) % 4 ? plans : [...plans, [inTurn(rareTasks, place + daysAgo)!, 1, 1]]
}

export default (seeding: Seeding): void => {
  // One diary per company, so names and counters don't mix.
  const [atBrand, atStore] = [diaryOf(seeding, brand), diaryOf(seeding, store)]
  for (const daysAgo of workDays) {
    regulars.forEach((user_id, place) => atBrand(user_id, daysAgo, ordinaryDay(place, daysAgo)))
    if (daysAgo < 7)
      [30, 32].forEach((user_id, place) => atStore(user_id, daysAgo, ordinaryDay(place, daysAgo)))
  }

  atBrand(partTimer, 4, [
    [newClue, 1, 1],
    [followClue, 2, 2],
    [convertClue, 1, 1],
    [grabClue, 1, 1],
  ])
  atBrand(partTimer, 1, [
    [newClue, 2, 1],
    [followClue, 2, 2],
  ])
  // Today is left unfinished: three received, one done.
  atBrand(partTimer, 0, [[followClue, 3, 1]])
}

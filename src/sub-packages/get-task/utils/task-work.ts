import { Task } from '@/utils/task-codes'

const clueList = '/sub-packages/clues/pages/clues/clues'

const workPages: Record<number, string> = {
  [Task.sweep]: '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-list',
  [Task.newClue]: '/sub-packages/clues/pages/clues/clues-new?type=1',
  [Task.signContract]: '/sub-packages/contract/pages/contract/my-contract',
  [Task.collect]: '/sub-packages/collection/pages/collection/collection-list',
}

/** Where the work of a task is done; the tasks from a new customer to a new partner have no such page. */
export const workPageOf = (taskId: number): string | undefined =>
  taskId >= Task.newCustomer && taskId <= Task.newPartner ? undefined : (workPages[taskId] ?? clueList)

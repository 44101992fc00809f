/** The basic tasks, by their `integral_setting_id`. */
export const Task = {
  sweep: 1,
  newClue: 2,
  followClue: 3,
  convertClue: 4,
  grabClue: 5,
  signContract: 6,
  collect: 7,
  newCustomer: 8,
  followCustomer: 9,
  finishContract: 10,
  newReferrer: 11,
  newPartner: 12,
  activateClue: 13,
} as const

/** The `type` of a task: the section in which it is listed. */
export const TaskModule = { clue: 1, customer: 2, service: 3 } as const

/** The kinds of point settings; the first two are also the kinds of condition tasks. */
export const PointSettingType = { clue: 1, contract: 2, basic: 3 } as const

/** The digits of a task's `role_type`. */
export const EarnerRole = { creator: 1, follower: 2, collaborator: 3 } as const

/** A task's `is_open`. */
export const TaskSwitch = { on: 1, off: 2 } as const

/** The tasks on offer: those of the user's groupings, or all that are switched on. */
export const OfferView = { daily: 1, all: 2 } as const

/** An offered task's `receive_status`. */
export const ReceiveStatus = { received: 1, open: 2 } as const

/** The user's tasks: those received on a day, or the daily ones that he can still receive. */
export const MyTaskView = { received: 1, quickReceipt: 2 } as const

/** The `status` of a received task. */
export const TaskProgress = { notBegun: 1, begun: 2, done: 3 } as const

/** The mark of a calendar day on which tasks were received. */
export const DayMark = { unfinished: 1, finished: 2 } as const

/** What the task trend shows. */
export const TrendTarget = { points: 1, completionRate: 2 } as const

/** The rank change of somebody who had no points in the first of two months. */
export const NO_COMPARISON = '无比对'

export const InstructionGroupName = { system: '系统默认指令', custom: '自定义指令' } as const

// The server keeps no sent or received instructions yet, so their screens show these.

export const InstructionStatus = { open: 0, done: 1 } as const

/**
 * One sending of instructions, with the progress of each instruction in it.
 */
export interface InstructionBatch {
  id: number
  created_at: string
  user_name: string
  /** Where the sender works. */
  tag_name: string
  instruction_list: { id: number; status: number; demand_num: number; complete_demand_num: number }[]
  /** How much of it is done, from 0 to 1. */
  per: number
}

/**
 * The id also serves as the last digit of the day, so 3 gives 2011-06-13; it has to stay a single
 * digit for the date to be valid. `per` is passed in and not worked out from the counts, which are
 * 2 of 6 for both instructions of each batch.
 */
const batch = (id: number, user_name: string, tag_name: string, per: number): InstructionBatch => ({
  id,
  created_at: `2011-06-1${id} 09:30:00`,
  user_name,
  tag_name,
  instruction_list: [InstructionStatus.open, InstructionStatus.done].map((status, index) => ({
    id: index + 1,
    status,
    demand_num: 6,
    complete_demand_num: 2,
  })),
  per,
})

/**
 * Every page but the first returns the same single batch with id 4, so no page is ever empty.
 */
export const getCommandTaskGetList = (page: number): InstructionBatch[] =>
  page === 1
    ? [batch(1, '林晓', '门店', 0.2), batch(2, '许文', '总部(团队共享)', 0.3), batch(3, '高远', '总部', 0.3)]
    : [batch(4, '高远', '总部', 0.3)]

export const getScheduleList = () => [
  { day: 9, status: 2 },
  { day: 8, status: 1 },
]

export const sampleSending = { time: '2022/07/08 14:20', sender: '高远' }

/**
 * One object shared by all that import it: a change made by one screen would show in the others.
 */
export const sampleSummary = {
  completion: [
    { title: '门店完成', completed: 0, total: 6 },
    { title: '个人完成', completed: 6, total: 186 },
  ],
  indicator: { name: '市场拦截图片', completed: 0, target: 0, share: 0.25 },
  storeCounts: [
    { title: '全部', count: 1 },
    { title: '已完成', count: 0 },
    { title: '未完成', count: 1 },
    { title: '完成率', count: 0 },
  ],
  stores: [{ name: '青禾地板城东店', completed: 2, total: 100 }],
}

import type { Database, Row, Table } from '../frame/database'

export const InstructionGroupId = { system: 1, custom: 2 } as const

interface Instruction extends Row {
  company_id: number
  name: string
  /** An `InstructionGroupId`. */
  type: number
}

export const instructions = (db: Database): Table<Instruction> => db.table('instruction')

/** Each company has its own copies, since it may rename them. */
export function addStarterInstructions(db: Database, company_id: number): void {
  for (const name of ['门店陈列拍照', '朋友圈转发活动', '小区扫楼拍照', '工地巡检拍照', '老客户电话回访'])
    instructions(db).insert({ company_id, name, type: InstructionGroupId.system })
}

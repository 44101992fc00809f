import { ownData } from '@/flows/own-data'
import { isLeader, todoAuth } from '@/utils/rights'

/** Whose customers the list shows; `type` is the query's `data_type`. */
export interface ListMode {
  title: string
  type: number
}

export const ownMode: ListMode = { title: '我的客户', type: 1 }
export const teamMode: ListMode = { title: '团队客户', type: 2 }

export const keptMode = ownData<ListMode>('clientStrategy')

export const offeredModes = (): ListMode[] =>
  isLeader() || todoAuth('customer_data') ? [ownMode, teamMode] : [ownMode]

/** The mode used last holds even when the right has gone since: the server decides what it lists. */
export const firstMode = (): ListMode => keptMode.read() ?? (isLeader() ? teamMode : ownMode)

import { own, type Api, type Call } from '../../frame/api'
import type { Database, Row, Table } from '../../frame/database'
import * as read from '../../frame/read'
import { yesOrNo } from './fields'

// What classes, units and attribute groups have in common.

/** Buyers meet the classes and units of products too. */
export const settingNeeds = { view: ['product_use', 'purchase_use'], change: 'product_setting' } as const

type Setting = Row & { company_id: number; status: number }

interface Family<T extends Setting> {
  rows: (db: Database) => Table<T>
  title: string
  /** Refuses to delete what is still needed, or takes along what goes with it. */
  beforeRemove: (row: T, call: Call) => void
  /** Their paths; nothing for a switch that the family declares itself. */
  calls: { remove: string; turn?: string }
}

/** Declares how several of them at once are deleted and switched. */
export function declareBatchCalls<T extends Setting>(api: Api, family: Family<T>): void {
  const { rows, title, beforeRemove, calls } = family
  const ids = read.ids().required(`请选择${title}`)
  const chosen = (ids: number[], { db, company }: Call) =>
    ids.map(id => own(rows(db), id, company, `${title}不存在或已删除`))

  api.post(calls.remove, settingNeeds.change, { ids }, (input, call) => {
    for (const row of chosen(input.ids, call)) {
      beforeRemove(row, call)
      rows(call.db).remove(row.id)
    }
  })

  if (!calls.turn) return
  api.post(calls.turn, settingNeeds.change, { ids, status: yesOrNo }, ({ ids, status }, call) => {
    for (const { id } of chosen(ids, call)) rows(call.db).update(id, { status } as Partial<T>)
  })
}

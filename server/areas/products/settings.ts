import { own, type Api, type Call } from '../../frame/api'
import type { Collection, Database, Row } from '../../frame/database'
import * as read from '../../frame/read'
import { yesOrNo } from './fields'

// What classes, units and attribute groups have in common.

/** Buyers meet the classes and units of products too. */
export const settingNeeds = { view: ['product_use', 'purchase_use'], change: 'product_setting' } as const

type Setting = Row & { company_id: number; status: number }
type Rows<T extends Row> = (db: Database) => Collection<T>

const chosenIds = (title: string) => read.ids().required(`请选择${title}`)

export function declareSwitch(api: Api, path: string, title: string, rows: Rows<Setting>): void {
  api.post(
    `${path}/switch`,
    settingNeeds.change,
    { ids: chosenIds(title), status: yesOrNo },
    (input, call) => {
      for (const id of input.ids) {
        own(rows(call.db), id, call.company, `${title}不存在或已删除`)
        rows(call.db).update(id, { status: input.status })
      }
    },
  )
}

export function declareDelete<T extends Setting>(
  api: Api,
  path: string,
  title: string,
  rows: Rows<T>,
  beforeRemove: (row: T, call: Call) => void,
): void {
  api.post(`${path}/delete`, settingNeeds.change, { ids: chosenIds(title) }, ({ ids }, call) => {
    const chosen = ids.map(id => own(rows(call.db), id, call.company, `${title}不存在或已删除`))
    for (const row of chosen) {
      beforeRemove(row, call)
      rows(call.db).remove(row.id)
    }
  })
}

/*
 * Keeps the settings of a company's order steps, looked up by company and step type. Readers must
 * cope with a missing row: it counts as not skipped, and as 0 days for the automatic receipt.
 */
import { ReviewType, SettingType } from '../../src/utils/purchase-codes'
import type { Database, Row, Table } from '../frame/database'

/** How one step of a company's orders runs. A company needs no row: its administrators then do the step. */
export interface OrderSetting extends Row {
  company_id: number
  type: number
  review_type: number
  reviewer: number[]
  /** In days, 0 for never. */
  receipt_time: number
  split_type: number
}

type SettingValue = Partial<Omit<OrderSetting, 'id' | 'company_id' | 'type'>>

export const orderSettings = (db: Database): Table<OrderSetting> => db.table('order_setting')

export const settingOf = (db: Database, company_id: number, type: number): OrderSetting | undefined =>
  orderSettings(db).find({ company_id, type })

export function saveSetting(db: Database, company_id: number, type: number, value: SettingValue): void {
  const before = settingOf(db, company_id, type)
  // Fills what a first save leaves out: `{ receipt_time: 7 }` alone is inserted with no reviewers
  // and split_type 1. An update passes `value` without these defaults, so they can't overwrite
  // earlier choices.
  const blank = { review_type: ReviewType.persons, reviewer: [], receipt_time: 0, split_type: 1 }
  if (before) orderSettings(db).update(before.id, value)
  else orderSettings(db).insert({ company_id, type, ...blank, ...value })
}

export const isSkipped = (db: Database, company_id: number, type: number): boolean =>
  settingOf(db, company_id, type)?.review_type === ReviewType.skipped

export const receiptDaysOf = (db: Database, supplier_id: number): number =>
  settingOf(db, supplier_id, SettingType.autoReceipt)?.receipt_time ?? 0

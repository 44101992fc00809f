/*
 * Keeps the units that products are counted in, a separate list for each company. `unitNamed`
 * finds or adds a unit by name, and both the usual set and a taken product rely on it.
 */
import type { Database, Row, Table } from '../frame/database'
import { sorted } from '../frame/pages'
import { YES } from './products'

export interface Unit extends Row {
  company_id: number
  name: string
  status: number
  sort: number
}

export const units = (db: Database): Table<Unit> => db.table('product_unit')

export const unitsOf = (db: Database, company_id: number): Unit[] =>
  sorted(units(db).list({ company_id }), unit => unit.sort, 'asc')

/**
 * One above the highest in use: 1, 2 and 5 give 6, and a company without units starts at 1.
 */
export const nextUnitSort = (db: Database, company_id: number): number =>
  (unitsOf(db, company_id).at(-1)?.sort ?? 0) + 1

/** The company's unit of this name, which is added when it lacks one. */
export const unitNamed = (db: Database, company_id: number, name: string): Unit =>
  units(db).find({ company_id, name }) ??
  units(db).insert({ company_id, name, status: YES, sort: nextUnitSort(db, company_id) })

export function addUsualUnits(db: Database, company_id: number): void {
  // Repeating this adds no duplicates.
  for (const name of ['箱', '片', '套', '个', '桶', '卷', '根', '平方米']) unitNamed(db, company_id, name)
}

/*
 * Stores expense claims and names what they were spent on; new claims are added through
 * `insertNumbered`, while approval is handled elsewhere.
 */
import type { Named } from '../../src/store/records/common'
import type { Database, Row, Table } from '../frame/database'
import { insertNumbered } from './numbers'

/** An expense claim. It has no status of its own: it stands as its last run does. */
export interface Claim extends Row {
  company_id: number
  user_id: number
  number: string
  /** 0 for none. */
  customer_id: number
  usage_id: number
  cents: number
  occur_at: string
  remark: string
  voucher_paths: string[]
  created_at: string
}

export const claims = (db: Database): Table<Claim> => db.table('claim')

export const expenseUsages: readonly Named[] = [
  { id: 1, name: '交通费' },
  { id: 2, name: '招待费' },
  { id: 3, name: '差旅费' },
  { id: 4, name: '样品费' },
  { id: 5, name: '搬运安装费' },
  { id: 6, name: '活动推广费' },
  { id: 7, name: '办公费' },
  { id: 8, name: '其他' },
]

/**
 * An unknown id gives '', which leaves the usage out of the fields shown in an approval.
 */
export const usageName = (id: number): string => expenseUsages.find(usage => usage.id === id)?.name ?? ''

/**
 * Callers can't pass a number, but may pass an id, which `Partial<Row>` makes optional again.
 */
export const addClaim = (db: Database, claim: Omit<Claim, 'id' | 'number'> & Partial<Row>): Claim =>
  insertNumbered(claims(db), 'BX', claim)

/*
 * Stores cart lines and finds them by company and user together, so one person's carts in two
 * companies stay separate.
 */
import { refuse, type Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'

/** A SKU in the cart that a person has in a company. */
export interface CartLine extends Row {
  company_id: number
  user_id: number
  goods_sku_id: number
  goods_count: number
}

export const cartLines = (db: Database): Table<CartLine> => db.table('cart_line')

export const cartOwner = ({ company, user }: Call) => ({ company_id: company.id, user_id: user.id })

export function ownCartLine(call: Call, id: number): CartLine {
  // Another owner's line is simply not found, and is refused just like a deleted one.
  const line = cartLines(call.db).find({ id, ...cartOwner(call) })
  if (!line) throw refuse('采购车已变动，请返回采购车刷新')
  return line
}

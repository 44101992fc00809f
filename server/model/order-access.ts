import type { OrderRight } from '../../src/store/records/purchase'
import { isLate, OrderStatus, ReviewType, SettingType } from '../../src/utils/purchase-codes'
import { lacksRight, own, refuse, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import { provinceRules, provinceStaff } from './dealers'
import { settingOf } from './order-settings'
import { orders, type Order } from './orders'
import { companies, mayUse, staffOf } from './organisation'

export const eitherSide = ['purchase_use', 'supply_order_use'] as const

const GONE = '订单不存在'

/** What the buyer hasn't submitted is his own affair, until it is late. */
export function isShownToSupplier(order: Order, now: Date): boolean {
  if (order.audit_at) return true
  return order.status === OrderStatus.placed
    ? isLate(order, now)
    : isLate({ ...order, status: OrderStatus.placed }, new Date(order.complete_at.replace(' ', 'T')))
}

export const boughtOrder = ({ db, company }: Call, id: number): Order => own(orders(db), id, company, GONE)

export function soldOrder({ db, now, company }: Call, id: number): Order {
  const order = orders(db).find({ id, supplier_id: company.id })
  if (!order || !isShownToSupplier(order, now)) throw refuse(GONE)
  return order
}

/** An order of either side, for a user who has the right of that side. */
export function visibleOrder(call: Call, id: number): Order {
  const bought = orders(call.db).find({ id, company_id: call.company.id })
  if (!call.may(bought ? 'purchase_use' : 'supply_order_use')) throw lacksRight()
  return bought ?? soldOrder(call, id)
}

const settingTypes: Record<OrderRight, number> = {
  store_review: SettingType.storeReview,
  business_review: SettingType.businessReview,
  finance_review: SettingType.financeReview,
  supplier_ship: SettingType.shipping,
  business_logistics: SettingType.logistics,
}

/** Those whom a company's settings name for a step and who can open its orders, or else its administrators. */
function handlersIn(db: Database, company_id: number, right: OrderRight, province_id: number): number[] {
  const setting = settingOf(db, company_id, settingTypes[right])
  const staff = staffOf(db, company_id)
  const named =
    setting?.review_type === ReviewType.regionStaff
      ? provinceStaff(db, company_id, province_id)
      : staff.filter(({ user_id }) => setting?.reviewer.includes(user_id))
  const use = right === 'store_review' ? 'purchase_use' : 'supply_order_use'
  const able = named.filter(member => mayUse(db, member, use))
  return (able.length ? able : staff.filter(({ role }) => role > 0)).map(({ user_id }) => user_id)
}

export function handlersOf(db: Database, { company_id, supplier_id }: Order, right: OrderRight): number[] {
  const { province_id } = companies(db).get(company_id)!
  return handlersIn(db, right === 'store_review' ? company_id : supplier_id, right, province_id)
}

export const holdsOrderRight = ({ db, user }: Call, order: Order, ...rights: OrderRight[]): boolean =>
  rights.some(right => handlersOf(db, order, right).includes(user.id))

export function checkOrderRight(call: Call, order: Order, ...rights: OrderRight[]): void {
  if (!holdsOrderRight(call, order, ...rights)) throw refuse('您没有权限处理该订单的此环节')
}

/** The steps that the user does for the orders of at least one province; 0 stands for those that have no staff. */
export function orderRightsOf({ db, company, user }: Call): OrderRight[] {
  const ruled = provinceRules(db).list({ company_id: company.id }, rule => rule.user_ids.includes(user.id))
  const provinces = [0, ...ruled.map(rule => rule.province_id)]
  return (Object.keys(settingTypes) as OrderRight[]).filter(right =>
    provinces.some(id => handlersIn(db, company.id, right, id).includes(user.id)),
  )
}

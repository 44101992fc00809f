/*
 * Turns the numeric codes of an order into what the user reads and may do. An order is first
 * reduced to a set of facts, which are compared with the rows of a table from top to bottom; the
 * first row that fits supplies the header and, on a card, the actions. The actions are then
 * narrowed to those the user has the right to. The order's own page uses another table and a
 * separate list of dated rows. Nothing is stored here, so equal codes, rights and time give equal
 * results.
 */
import type { OrderRight, PurchaseOrder } from '@/store/records/purchase'
import {
  BusinessStatus,
  CloseType,
  FinanceStatus,
  isLate,
  OrderStatus,
  PaymentStatus,
  Progress,
} from '@/utils/purchase-codes'

export type Side = 'buying' | 'selling'

/** `prohibit` looks disabled, but takes the tap to tell why the user has to wait. */
type ButtonLook = 'main' | 'plain' | 'prohibit'

/**
 * A button without a `right` is offered to everyone whose row lists it. `satisfies` checks the
 * entries but keeps their exact keys, from which `OrderAction` is derived, so a misspelt action in
 * a table fails to compile.
 */
const buttons = {
  取消订单: { look: 'plain' },
  提交订单: { look: 'main', right: 'store_review' },
  商务审核: { look: 'main', right: 'business_review' },
  财务审核: { look: 'main', right: 'finance_review' },
  发货: { look: 'main', right: 'supplier_ship' },
  填写物流: { look: 'plain', right: 'business_logistics' },
  查看物流: { look: 'plain' },
  待物流更新: { look: 'prohibit' },
  确认收货: { look: 'main' },
} satisfies Record<string, { look: ButtonLook; right?: OrderRight }>

export type OrderAction = keyof typeof buttons

export interface OrderButton {
  text: OrderAction
  look: ButtonLook
}

/**
 * The least that the tables need, so that list rows and full orders can both be passed in.
 */
export type OrderCodes = Pick<
  PurchaseOrder,
  | 'status'
  | 'close_type'
  | 'business_status'
  | 'finance_status'
  | 'ship_status'
  | 'ship_logistic_status'
  | 'payment_status'
  | 'created_at'
>

const { placed, inReview, toShip, toReceive, completed, closed } = OrderStatus
const { none, part, all } = Progress
/**
 * Leaves out `closed`, since `cardState` treats every status that is not listed here as closed.
 * The wide type lets `includes` take any number.
 */
const openStages: number[] = [placed, inReview, toShip, toReceive, completed]

/**
 * The names on the left are the ones that table rows use in their conditions.
 */
const factsOf = (order: OrderCodes) => ({
  stage: order.status,
  closedBy: order.close_type,
  business: order.business_status,
  finance: order.finance_status,
  shipped: order.ship_status,
  logistics: order.ship_logistic_status,
  payment: order.payment_status,
})

/**
 * The two optional facts don't come from the codes alone: the card adds `isLate`, the detail
 * header adds `side`. A row that asks for a fact its caller hasn't added can't match.
 */
type Facts = ReturnType<typeof factsOf> & { isLate?: boolean; side?: Side }
/** The first row of a table holds whose facts are all true of the order. */
type Row = [when: Partial<Facts>, header: string, actions?: OrderAction[]]

/**
 * Facts that a row doesn't mention are ignored, so a specific row must stand before a general one:
 * if `{ stage: placed }` came first, the late row for the buyer would never be reached. The
 * comparison is strict, so a code that arrives as text matches no number.
 */
const rowFor = (table: Row[], facts: Facts) =>
  table.find(([when]) => Object.entries(when).every(([name, value]) => facts[name as keyof Facts] === value))

export const LATE_HEADER = '待门店提交(已超过24h)'

/**
 * Shared by both card tables. A closing by the brand is absent because each side words it
 * differently.
 */
const closedRows: Row[] = [
  [{ stage: closed, closedBy: CloseType.store }, '交易关闭(门店取消)'],
  [{ stage: closed, closedBy: CloseType.orderer }, '交易关闭(下单人取消)'],
  [{ stage: closed, closedBy: CloseType.system }, '交易关闭(下系统自动取消)'],
]

// prettier-ignore
const cardTables: Record<Side, Row[]> = {
  buying: [
    [{ stage: placed, isLate: true }, LATE_HEADER, ['取消订单', '提交订单']],
    [{ stage: placed }, '待门店提交', ['取消订单', '提交订单']],
    [{ stage: inReview }, '待品牌商审核'],
    [{ stage: toShip, logistics: none }, '待发货'],
    [{ stage: toShip, logistics: part }, '配送中(部分发货)', ['查看物流']],
    [{ stage: toShip, logistics: all }, '待收货', ['查看物流', '取消订单']],
    [{ stage: toReceive, logistics: none }, '待收货', ['待物流更新']],
    [{ stage: toReceive, logistics: part }, '待收货', ['待物流更新', '查看物流']],
    [{ stage: toReceive, logistics: all }, '待收货', ['查看物流', '确认收货']],
    [{ stage: completed }, '已完成', ['查看物流']],
    [{ stage: closed, closedBy: CloseType.brand }, '交易关闭(品牌商取消)'],
    ...closedRows,
  ],
  selling: [
    [{ stage: placed }, LATE_HEADER],
    [{ stage: inReview, business: BusinessStatus.waiting, finance: FinanceStatus.rejected }, '待商务审核(财务驳回)', ['商务审核']],
    [{ stage: inReview, business: BusinessStatus.waiting }, '待商务审核', ['商务审核']],
    [{ stage: inReview, business: BusinessStatus.passedAgain, finance: FinanceStatus.waiting }, '待财务审核(财务驳回)', ['财务审核']],
    [{ stage: inReview, business: BusinessStatus.passed, finance: FinanceStatus.waiting }, '待财务审核', ['财务审核']],
    [{ stage: toShip, shipped: none, logistics: none }, '待发货', ['发货']],
    [{ stage: toShip, shipped: part, logistics: none }, '配送中(部分发货)', ['填写物流', '发货']],
    [{ stage: toShip, shipped: part, logistics: part }, '配送中(部分发货)', ['查看物流', '填写物流', '发货']],
    [{ stage: toShip, shipped: part, logistics: all }, '配送中(部分发货)', ['查看物流', '填写物流', '发货']],
    [{ stage: toShip, shipped: part }, '配送中(部分发货)'],
    [{ stage: toShip, shipped: all, logistics: none }, '配送中(部分发货)', ['填写物流']],
    [{ stage: toShip, shipped: all, logistics: part }, '配送中(部分发货)', ['填写物流']],
    [{ stage: toShip, shipped: all, logistics: all }, '配送中(全部发货)'],
    [{ stage: toReceive, logistics: none }, '配送中(部分发货)', ['填写物流']],
    [{ stage: toReceive, logistics: part }, '配送中(部分发货)', ['查看物流', '填写物流']],
    [{ stage: toReceive, logistics: all }, '配送中(已全部发货)', ['查看物流']],
    [{ stage: completed }, '交易完成', ['查看物流']],
    [{ stage: closed, closedBy: CloseType.brand }, '交易关闭(品牌商驳回)'],
    ...closedRows,
    [{ stage: closed }, '交易关闭'],
  ],
}

/** How a card heads an order and what it offers the user; nothing for codes that make no known state. */
export function cardState(
  order: OrderCodes,
  side: Side | undefined,
  rights: readonly string[],
  now = new Date(),
): { header: string; buttons: OrderButton[] } | undefined {
  // An unknown status counts as closed, and `close_type` then picks the row: status 9 with a
  // closing by the store reads '交易关闭(门店取消)'.
  const stage = openStages.includes(order.status) ? order.status : closed
  // `stage` must follow the spread, or the raw status would replace the adjusted one. Without a
  // side no table is searched.
  const row = side && rowFor(cardTables[side], { ...factsOf(order), stage, isLate: isLate(order, now) })
  if (!row) return undefined
  const [, header, actions = []] = row
  // Hides a button whose right the user lacks; the `in` check also tells the type checker that
  // `right` exists.
  const isAllowed = (text: OrderAction) => {
    const button = buttons[text]
    return !('right' in button) || rights.includes(button.right)
  }
  // Filtering keeps the order of the row, which is the order of the buttons.
  return { header, buttons: actions.filter(isAllowed).map(text => ({ text, look: buttons[text].look })) }
}

/**
 * Unlike the card tables this one serves both sides, so `side` is a condition where the wording
 * differs. The review row for the buyer has to precede the one without a side, which would
 * otherwise take both.
 */
const detailTable: Row[] = [
  [{ stage: placed, side: 'selling' }, '待门店提交'],
  [{ stage: placed, side: 'buying', payment: PaymentStatus.paid }, '待提交(待门店确认)'],
  [{ stage: placed, side: 'buying', payment: PaymentStatus.unpaid }, '待提交（未付款)'],
  [{ stage: inReview, side: 'buying' }, '待品牌商审核'],
  [{ stage: inReview }, '待审核'],
  [{ stage: toShip, side: 'selling', logistics: none }, '待品牌商发货'],
  [{ stage: toShip, side: 'selling', logistics: part }, '待品牌商继续发货'],
  [{ stage: toShip, side: 'selling', logistics: all }, '待门店发货'],
  [{ stage: toShip, side: 'buying', logistics: none }, '待发货'],
  [{ stage: toShip, side: 'buying', logistics: part }, '物流中(已部分发货)'],
  [{ stage: toShip, side: 'buying', logistics: all }, '待门店收货'],
  [{ stage: toReceive }, '待门店收货'],
  [{ stage: completed }, '交易完成'],
  [{ stage: closed, closedBy: CloseType.store }, '交易关闭(门店取消)'],
  [{ stage: closed, closedBy: CloseType.brand }, '交易关闭(品牌商驳回)'],
  [{ stage: closed, closedBy: CloseType.orderer }, '下单人取消'],
  [{ stage: closed, closedBy: CloseType.system }, '系统自动取消'],
]

/** How the order's own page heads it. */
export function detailHeader(order: OrderCodes, side: Side | undefined): string {
  // Here an unknown status is not taken for a closed one, so it must be caught before the lookup.
  if (![...openStages, closed].includes(order.status)) return '暂无显示'
  // A known status can still miss every row, for example a closed order with `close_type` 0; it
  // gets an empty header.
  return rowFor(detailTable, { ...factsOf(order), side })?.[1] ?? ''
}

type OrderHistory = Pick<PurchaseOrder, 'audit_at' | 'complete_at' | 'username' | 'store_auditor'>

/** The times and persons that the order's page names in its present state. */
export function historyRows(order: OrderCodes & OrderHistory): { label: string; value: string }[] {
  // The flags below build on each other: a later stage also names whoever the earlier ones name.
  // An order closed by its orderer or by the system sets none of them and yields an empty list.
  const { status, ship_status, close_type } = order
  const isCalledOff = status === closed && (close_type === CloseType.store || close_type === CloseType.brand)
  const hasEnded = status === completed || isCalledOff
  // An order still in the shipping stage counts as under way once a part has left; before that it
  // is only confirmed.
  const isUnderWay =
    status === toReceive || (status === toShip && (ship_status === part || ship_status === all))
  const isJustConfirmed = status === inReview || (status === toShip && ship_status === none)
  const namesAuditor = isJustConfirmed || isUnderWay || hasEnded
  const namesOrderer = namesAuditor || status === placed
  // Creation and ordering time show the same value under two labels. The rows stand in display
  // order, and the filter keeps it.
  const rows: [isShown: boolean, label: string, value: string][] = [
    [isUnderWay || hasEnded, '创建时间', order.created_at],
    [namesOrderer, '下单时间', order.created_at],
    [isJustConfirmed, '确认时间', order.audit_at],
    [hasEnded, '完成时间', order.complete_at],
    [namesOrderer, '下单人', order.username],
    [namesAuditor, '确认人', order.store_auditor || '无确认人'],
  ]
  return rows.filter(([isShown]) => isShown).map(([, label, value]) => ({ label, value }))
}

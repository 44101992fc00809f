/*
 * Checks the headers, buttons and history rows that an order's codes lead to, for the buyer and
 * for the brand. The helpers build an order from a few codes and flatten the resulting card into
 * one line of text, so that a table row can be read as the user sees it. The cases also pin down
 * the order of the rows in the tables under test, and what happens to codes that fit none of them.
 */
import { expect, test } from 'vitest'
import { cardState, detailHeader, historyRows, type OrderCodes, type Side } from './order-state'

/**
 * A fixed clock, handed to `cardState`, keeps the lateness cases independent of the day on which
 * they run.
 */
const now = new Date('2026-03-10T12:00:00')
const everyRight = [
  'store_review',
  'business_review',
  'finance_review',
  'supplier_ship',
  'business_logistics',
]

/**
 * By default an order is in review for both business and finance, has nothing shipped, is unpaid
 * and was placed three hours before `now`.
 */
const order = (status: number, codes: Partial<OrderCodes> = {}) => ({
  status,
  close_type: 0,
  business_status: 2,
  finance_status: 2,
  ship_status: 1,
  ship_logistic_status: 1,
  payment_status: 2,
  created_at: '2026-03-10 09:00:00',
  audit_at: '2026-03-10 10:00:00',
  complete_at: '2026-03-10 11:00:00',
  username: '吴七',
  store_auditor: '',
  ...codes,
})
/**
 * For both progress codes 1 is none, 2 is part and 3 is all.
 */
const shipping = (status: number, ship_status: number, ship_logistic_status: number) =>
  order(status, { ship_status, ship_logistic_status })
const review = (business_status: number, finance_status: number) =>
  order(2, { business_status, finance_status })
const closedBy = (close_type: number) => order(6, { close_type })

/**
 * Joins the header and the button texts with spaces; a state without a card stays undefined.
 */
function card(codes: OrderCodes, side: Side | undefined, rights = everyRight) {
  const state = cardState(codes, side, rights, now)
  return state && [state.header, ...state.buttons.map(button => button.text)].join(' ')
}

// At noon an order from 11:01 the day before is 24h59m old and not yet late, while one from 11:00
// is 25h old and late. A time that can't be parsed is not late. Status 9 is unknown and is treated
// as closed.
test.each([
  ['待门店提交 取消订单 提交订单', order(1, { created_at: '2026-03-09 11:01:00' })],
  ['待门店提交(已超过24h) 取消订单 提交订单', order(1, { created_at: '2026-03-09 11:00:00' })],
  ['待门店提交 取消订单 提交订单', order(1, { created_at: '昨天' })],
  ['待品牌商审核', review(1, 2)],
  ['待发货', shipping(3, 2, 1)],
  ['配送中(部分发货) 查看物流', shipping(3, 2, 2)],
  ['待收货 查看物流 取消订单', shipping(3, 2, 3)],
  ['待收货 待物流更新', shipping(4, 3, 1)],
  ['待收货 待物流更新 查看物流', shipping(4, 3, 2)],
  ['待收货 查看物流 确认收货', shipping(4, 3, 3)],
  [undefined, shipping(4, 3, 0)],
  ['已完成 查看物流', order(5)],
  ['交易关闭(门店取消)', order(9, { close_type: 1 })],
  ['交易关闭(品牌商取消)', closedBy(2)],
  ['交易关闭(下单人取消)', closedBy(3)],
  ['交易关闭(下系统自动取消)', closedBy(4)],
])("the buyer's card reads %s", (text, codes) => expect(card(codes, 'buying')).toBe(text))

// The brand sees the late header even for an order that is three hours old. Codes that contradict
// each other, such as logistics in part with nothing shipped, give no card.
test.each([
  ['待门店提交(已超过24h)', order(1)],
  ['待商务审核(财务驳回) 商务审核', review(2, 3)],
  ['待商务审核 商务审核', review(2, 2)],
  ['待财务审核(财务驳回) 财务审核', review(3, 2)],
  ['待财务审核 财务审核', review(1, 2)],
  [undefined, review(1, 3)],
  ['待发货 发货', shipping(3, 1, 1)],
  [undefined, shipping(3, 1, 2)],
  ['配送中(部分发货) 填写物流 发货', shipping(3, 2, 1)],
  ['配送中(部分发货) 查看物流 填写物流 发货', shipping(3, 2, 2)],
  // The rest can still be shipped when the first part has all its logistics.
  ['配送中(部分发货) 查看物流 填写物流 发货', shipping(3, 2, 3)],
  ['配送中(部分发货)', shipping(3, 2, 0)],
  ['配送中(部分发货) 填写物流', shipping(3, 3, 2)],
  ['配送中(全部发货)', shipping(3, 3, 3)],
  ['配送中(部分发货) 填写物流', shipping(4, 3, 1)],
  ['配送中(部分发货) 查看物流 填写物流', shipping(4, 3, 2)],
  ['配送中(已全部发货) 查看物流', shipping(4, 3, 3)],
  ['交易完成 查看物流', order(5)],
  ['交易关闭(品牌商驳回)', closedBy(2)],
  ['交易关闭', closedBy(7)],
])("the brand's card reads %s", (text, codes) => expect(card(codes, 'selling')).toBe(text))

// Missing rights remove buttons but leave the header; without a side there is no card at all.
test.each([
  ['待门店提交 取消订单', order(1), 'buying', []],
  ['待商务审核', review(2, 2), 'selling', ['finance_review']],
  ['待财务审核', review(1, 2), 'selling', ['business_review']],
  ['配送中(部分发货) 查看物流 发货', shipping(3, 2, 2), 'selling', ['supplier_ship']],
  ['配送中(部分发货) 查看物流 填写物流', shipping(3, 2, 3), 'selling', ['business_logistics']],
  [undefined, order(5), undefined, []],
] as const)('with fewer rights the card reads %s', (text, codes, side, rights) =>
  expect(card(codes, side, [...rights])).toBe(text),
)

// A closed order with an unknown closer has an empty header, but an unknown status has a text of
// its own, whatever its `close_type`.
test.each([
  ['待提交（未付款)', '待门店提交', order(1)],
  ['待提交(待门店确认)', '待门店提交', order(1, { payment_status: 1 })],
  ['待品牌商审核', '待审核', order(2)],
  ['待发货', '待品牌商发货', shipping(3, 1, 1)],
  ['物流中(已部分发货)', '待品牌商继续发货', shipping(3, 2, 2)],
  ['待门店收货', '待门店发货', shipping(3, 2, 3)],
  ['下单人取消', '下单人取消', closedBy(3)],
  ['', '', closedBy(0)],
  ['暂无显示', '暂无显示', order(7, { close_type: 1 })],
])('the detail is headed "%s" for the buyer and "%s" for the brand', (buying, selling, codes) =>
  expect([detailHeader(codes, 'buying'), detailHeader(codes, 'selling')]).toEqual([buying, selling]),
)

// Status 3 appears twice because the shipped progress decides: with nothing shipped the
// confirmation time is named, and with a part shipped the creation time takes its place.
test.each([
  ['下单时间 下单人', order(1)],
  ['下单时间 确认时间 下单人 确认人', shipping(3, 1, 1)],
  ['创建时间 下单时间 下单人 确认人', shipping(3, 2, 1)],
  ['创建时间 下单时间 完成时间 下单人 确认人', order(5)],
  ['创建时间 下单时间 完成时间 下单人 确认人', closedBy(2)],
  ['', closedBy(3)],
])('the detail names "%s"', (labels, codes) =>
  expect(
    historyRows(codes)
      .map(row => row.label)
      .join(' '),
  ).toBe(labels),
)

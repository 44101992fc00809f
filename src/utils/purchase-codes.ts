export const OrderStatus = {
  placed: 1,
  inReview: 2,
  toShip: 3,
  toReceive: 4,
  completed: 5,
  closed: 6,
} as const

/** Who closed an order. */
export const CloseType = { open: 0, store: 1, brand: 2, orderer: 3, system: 4 } as const

/** `passedAgain` follows a rejection by the finance review. */
export const BusinessStatus = { passed: 1, waiting: 2, passedAgain: 3 } as const

export const FinanceStatus = { passed: 1, waiting: 2, rejected: 3 } as const

/** How much of an order is shipped, and how much of what is shipped has its logistics entered. */
export const Progress = { none: 1, part: 2, all: 3 } as const

export const PaymentStatus = { paid: 1, unpaid: 2 } as const

/** The `status` that a submission or a review sends. */
export const OrderDecision = { pass: 1, reject: 2 } as const

/** What the two order lists are asked for as `status`; these are not the codes of `OrderStatus`. */
export const BuyingFilter = { all: 0, toSubmit: 1, inReview: 2, toShip: 3, toReceive: 5 } as const
export const SellingFilter = {
  all: 0,
  businessReview: 1,
  financeReview: 11,
  toShip: 2,
  toEnterLogistics: 12,
  late: 10,
  toReceive: 13,
} as const

/** Whether the least that can be ordered counts for all SKUs of a product together, or for each. */
export const PurchaseType = { byProduct: 1, bySku: 2 } as const

/** The `business_type` of the order settings. */
export const OrderSide = { buying: 1, selling: 2 } as const

export const SettingType = {
  split: 1,
  storeReview: 2,
  businessReview: 3,
  autoReceipt: 5,
  financeReview: 6,
  shipping: 7,
  logistics: 8,
} as const

/** Who does a step of an order. */
export const ReviewType = { persons: 1, roles: 2, skipped: 3, regionStaff: 4 } as const

/** The days after which a receipt can count as confirmed; 0 for never. */
export const receiptDays = [0, 7, 10, 14, 30] as const

const LATE_AFTER_MS = 25 * 3_600_000

/** An order is late with its submission after more than 24 whole hours. An unreadable time is never late. */
export const isLate = ({ status, created_at }: { status: number; created_at: string }, now: Date): boolean =>
  // Some phone web views don't read a time that has a blank in it.
  status === OrderStatus.placed &&
  now.getTime() - new Date(created_at.replace(' ', 'T')).getTime() >= LATE_AFTER_MS

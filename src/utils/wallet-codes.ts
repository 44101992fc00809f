// The codes of a dealer's wallets and their flows. The local server uses this file too, so it imports nothing.

/** A wallet in flows, in their filter and in changes by hand. */
export const WalletType = { purchase: 1, exclusive: 2 } as const
export type WalletType = (typeof WalletType)[keyof typeof WalletType]

export const walletNames: Record<WalletType, string> = {
  [WalletType.purchase]: '采购价钱包',
  [WalletType.exclusive]: '专享价钱包',
}

/** The audit of a recharge and the brand's forms number the wallets differently. */
export const WalletChoice = { exclusive: 0, purchase: 1 } as const

export const DepositAuditStatus = { waiting: 1, passed: 2, refused: 3 } as const

/** The direction of a flow. */
export const DepositAccountType = { in: 1, out: 2 } as const

/** The kind of a flow. The app sends only the first two, also for a change of the credit line. */
export const DepositChangeType = {
  addition: 1,
  deduction: 2,
  orderPayment: 3,
  orderRefund: 4,
  creditDrawn: 6,
  creditRepaid: 7,
} as const
export type DepositChangeType = (typeof DepositChangeType)[keyof typeof DepositChangeType]

/** The bookkeeping subject (`flow_type`) of a dealer's own bank transfer. */
export const RECHARGE_SUBJECT = 1

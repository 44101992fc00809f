import type { Named } from '@/store/records/common'
import { numbered } from './numbered'

/** How a customer pays, with a contract's first payment and with a collection. */
export const payTypes: readonly Named[] = numbered('支票', '现金', '网上转账', '支付宝', '微信', '刷卡')

export const ContractStatus = {
  draft: 1,
  inApproval: 2,
  refused: 3,
  revoked: 4,
  signed: 5,
  inExecution: 6,
  finished: 7,
  terminated: 8,
} as const

export const contractStages: readonly Named[] = [
  { id: ContractStatus.signed, name: '已签约' },
  { id: ContractStatus.inExecution, name: '执行中' },
  { id: ContractStatus.finished, name: '成功结束' },
  { id: ContractStatus.terminated, name: '意外终止' },
]

export const CollectionStatus = { inApproval: 1, refused: 2, revoked: 3, passed: 4 } as const

/** Whether money can be collected or waived on a contract. */
export const isInForce = ({ status }: { status: number }): boolean =>
  status >= ContractStatus.signed && status <= ContractStatus.finished

/** This company and those of this industry have contract types of their own. */
export const PLATFORM_COMPANY = 10_000
export const DECORATION_INDUSTRY = 9

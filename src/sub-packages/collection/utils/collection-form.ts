import type { CollectionRecord } from '@/store/records/contracts'
import { formatDate } from '@/utils/dates'
import { fromCents, toCents } from '@/utils/money'

/** What the form needs of the contract that is paid. */
export type PaidContract = Omit<CollectionRecord['contract'], 'title'>

type CollectionForm = Pick<CollectionRecord, 'type' | 'return_time' | 'file_path' | 'remark'> & {
  /** Given by the server with the first save. */
  id?: number
  money: string
  contract?: PaidContract
}

const plainAmount = (amount: PaidContract['money']) => fromCents(toCents(amount))

/** What choosing a contract fills in: all that is owed on it, paid just now. */
export const paymentInFull = ({ id, number, money, unreceivables }: PaidContract) => ({
  contract: { id, number, money: plainAmount(money), unreceivables: plainAmount(unreceivables) },
  money: plainAmount(unreceivables),
  return_time: formatDate(new Date(), 'yyyy-MM-dd hh:mm'),
})

export const blankCollection = (contract?: PaidContract): CollectionForm => ({
  type: 0,
  money: '',
  return_time: '',
  file_path: [],
  remark: '',
  ...(contract && paymentInFull(contract)),
})

export const formOfCollection = ({ money, contract, ...record }: CollectionRecord): CollectionForm => ({
  ...record,
  money: plainAmount(money),
  contract: { ...contract, money: plainAmount(contract.money) },
})

/** The picker hands over its whole row; the pages of a contract or a customer send four of its fields. */
export const contractQuery = {
  data: { id: 0, number: '', money: '', unreceivables: '' },
  contract_id: 0,
  contract_number: '',
  contract_money: '',
  contract_unreceivables: '',
}

export function handedContract(query: typeof contractQuery): PaidContract | undefined {
  if (!query.contract_id) return query.data.id ? query.data : undefined
  return {
    id: query.contract_id,
    number: query.contract_number,
    money: query.contract_money,
    unreceivables: query.contract_unreceivables,
  }
}

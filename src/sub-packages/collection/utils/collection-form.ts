import type { CollectionRecord, CollectionToSave } from '@/store/records/contracts'
import { formatDate } from '@/utils/dates'
import { getUrlRelativePath } from '@/utils/form'
import { fromCents, toCents, twoDecimals } from '@/utils/money'

/** What the form needs of the contract that is paid. */
export type PaidContract = Omit<CollectionRecord['contract'], 'title'>

type CollectionForm = Omit<CollectionToSave, 'contract_id'> & {
  contract?: PaidContract
  /** The addresses at which the stored pictures are seen. */
  receipts: string[]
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
  receipts: [],
  remark: '',
  ...(contract && paymentInFull(contract)),
})

export function formOfCollection(record: CollectionRecord): CollectionForm {
  const { id, type, return_time, remark, money, contract, file_path: receipts = [] } = record
  return {
    id,
    type,
    return_time,
    remark,
    money: plainAmount(money),
    contract: { ...contract, money: plainAmount(contract.money) },
    file_path: receipts.map(getUrlRelativePath),
    receipts,
  }
}

/** The form as it is saved. */
export const paymentOf = ({ contract, receipts: _, money, ...fields }: CollectionForm): CollectionToSave => ({
  ...fields,
  money: twoDecimals(money),
  contract_id: contract?.id ?? 0,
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

import type { ContractRecord } from '@/store/records/contracts'
import { navigate } from '@/utils/navigation'

/** Opens the form for a new collection on this contract. */
export const openCollectionForm = ({ id, title, money, unreceivables, number }: ContractRecord): void =>
  navigate({
    url: '/sub-packages/collection/pages/collection/collection-update',
    data: {
      contract_id: id,
      contract_title: title,
      contract_money: money,
      contract_unreceivables: unreceivables,
      contract_number: number,
    },
  })

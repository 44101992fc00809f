import { state } from '@/store'
import { navigate } from '@/utils/navigation'
import { todoAuth } from '@/utils/rights'

/** Whether the user may have to do with contracts. As long as his rights aren't known, nothing is kept from him. */
export const mayUseContracts = (): boolean => !state.my.authList.length || todoAuth('contract_use')

/** Opens the contract form with the customer fixed; `data` is his record as JSON text. */
export const openContractForm = (customer_id: number | undefined, data?: string): void =>
  navigate({
    url: '/sub-packages/contract/pages/contract/contract-update',
    data: { customer_id, is_customer: 1, ...(data && { data }) },
  })

import { navigate } from '@/utils/navigation'

/** Opens the contract form with the customer fixed; `data` is his record as JSON text. */
export const openContractForm = (customer_id: number | undefined, data?: string): void =>
  navigate({
    url: '/sub-packages/contract/pages/contract/contract-update',
    data: { customer_id, is_customer: 1, ...(data && { data }) },
  })

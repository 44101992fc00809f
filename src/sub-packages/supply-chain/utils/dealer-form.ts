import type { DistributorRecord } from '@/store/records/dealers'
import { noRegion, regionLevels } from './region'

export const blankDealer = () => ({
  ...noRegion,
  name: '',
  third_id: '',
  phone: '',
  address: '',
  contract_start_time: '',
  contract_end_time: '',
  sale: undefined as DistributorRecord['sale'],
  created_at: '',
  user_name: '',
})
type DealerForm = ReturnType<typeof blankDealer>

/** "2026.01.01-2026.12.31"; empty while one of the days is missing. */
export function contractPeriod({ contract_start_time: start, contract_end_time: end }: DealerForm): string {
  return start && end ? [start, end].map(day => day.replace(/-/g, '.')).join('-') : ''
}

export const dealerPayload = (form: DealerForm) => ({
  name: form.name,
  thirdId: form.third_id,
  phone: form.phone,
  regionIds: regionLevels(form).join(),
  address: form.address,
  contractStartTime: form.contract_start_time,
  contractEndTime: form.contract_end_time,
  saleId: form.sale?.id,
})

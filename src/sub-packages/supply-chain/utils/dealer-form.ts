/*
 * Converts a dealer between the server's record, the editable form and the payload for saving. The
 * form holds the region as a list of ids and the contract as a pair of days.
 */
import { regionIdsOf } from '@/components/address-picker/regions'
import type { DealerToSave, DistributorRecord } from '@/store/records/dealers'

type Kept = 'name' | 'third_id' | 'phone' | 'address' | 'sale' | 'created_at' | 'user_name'

interface DealerForm extends Pick<DistributorRecord, Kept> {
  regionIds: number[]
  /** The first and the last day of the contract, or nothing. */
  period: string[]
}

export const blankDealer = (): DealerForm => ({
  name: '',
  third_id: '',
  phone: '',
  regionIds: [],
  address: '',
  period: [],
  created_at: '',
  user_name: '',
})

export function formOfDealer(dealer: DistributorRecord): DealerForm {
  // A contract with only one of its days gives an empty period, so the form holds both days or
  // none.
  const { contract_start_time: start, contract_end_time: end } = dealer
  return { ...dealer, regionIds: regionIdsOf(dealer), period: start && end ? [start, end] : [] }
}

/** "2026.01.01-2026.12.31". */
export const periodText = (period: string[]): string => period.map(day => day.replace(/-/g, '.')).join('-')

/**
 * The creation time and the user's name stay behind; a missing id, day or salesperson goes as an
 * empty string.
 */
export const dealerToSave = (id: number | undefined, form: DealerForm): DealerToSave => ({
  id: id ?? '',
  name: form.name,
  thirdId: form.third_id,
  phone: form.phone,
  regionIds: form.regionIds.join(),
  address: form.address,
  contractStartTime: form.period[0] ?? '',
  contractEndTime: form.period[1] ?? '',
  saleId: form.sale?.id ?? '',
})

import type { CompanyRecord } from '@/store/records/account'

/** A dealer that a brand keeps: his place is the brand's to change. */
export const isBoundDealer = (company: Partial<CompanyRecord>): boolean =>
  Number(company.type) === 2 && !!Number(company.dealer_brand_rel_id)

export const staffSizes = [
  { value: '1', text: '0~20人' },
  { value: '2', text: '21~50人' },
  { value: '3', text: '51~100人' },
  { value: '4', text: '101~1000人' },
  { value: '5', text: '1001以上' },
]

/** The folder of company and store pictures in the attachment store. */
export const COMPANY_FOLDER = 11

import type { CompanyRecord, CompanyToSave } from '@/store/records/account'
import { staffSize } from '@/utils/filters'

/** A dealer that a brand keeps: his place is the brand's to change. */
export const isBoundDealer = (company: Partial<CompanyRecord>): boolean =>
  Number(company.type) === 2 && !!Number(company.dealer_brand_rel_id) && !company.has_left_brand

export const staffSizes = [1, 2, 3, 4, 5].map(id => ({ id, name: staffSize(id) }))

/** The folder of company and store pictures in the attachment store. */
export const COMPANY_FOLDER = 11

/** What every save of a company carries. */
export const companyToSave = (company: CompanyRecord): CompanyToSave => ({
  type: company.type,
  name: company.name,
  staffSize: company.staff_size,
  address: company.address,
  provinceId: company.province_id,
  cityId: company.city_id,
  industryId: company.industry_id,
  shopName: company.shop_name,
  servicePhone: company.service_phone,
  latitude: company.latitude,
  longitude: company.longitude,
})

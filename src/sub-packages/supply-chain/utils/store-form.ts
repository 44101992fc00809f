import type { Named } from '@/store/records/common'
import type { DealerStoreRecord } from '@/store/records/dealers'
import { StoreStatus } from '@/utils/dealer-codes'
import { noRegion, regionLevels } from './region'

/** The folder of the attachment store for pictures of dealers and their stores. */
export const DEALER_FOLDER = 8

export interface StoreForm extends Omit<DealerStoreRecord, 'id' | 'region_name' | 'industry'> {
  id?: number
  industry?: Named
}

export const blankStore = (): StoreForm => ({
  ...noRegion,
  name: '',
  store_name: '',
  address: '',
  status: StoreStatus.enabled,
  dealer: '',
  dealer_brand_rel_id: 0,
  service_phone: '',
  latitude: 0,
  longitude: 0,
  shop_facade_path: '',
  shop_facade_url: '',
})

export const isLocated = ({ latitude, longitude }: StoreForm) => latitude > 0 || longitude > 0

export function storePayload(form: StoreForm) {
  const phone = form.user?.phone ?? ''
  return {
    dealerId: form.dealer_brand_rel_id,
    name: form.name,
    industryId: form.industry?.id ?? '',
    phone,
    contacts: form.user?.name || phone,
    storeName: form.store_name,
    regionIds: regionLevels(form),
    address: form.address,
    latitude: form.latitude || '',
    longitude: form.longitude || '',
    servicePhone: form.service_phone,
    shopFacadePath: form.shop_facade_path,
    status: form.status === StoreStatus.enabled ? StoreStatus.enabled : StoreStatus.disabled,
  }
}

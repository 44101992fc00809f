/*
 * Converts a dealer's store between the server's record, the form and the payload for saving. A
 * new store starts from the blank form, which has no id, and an existing one keeps its record's
 * fields with the region as a list of ids.
 */
import { regionIdsOf } from '@/components/address-picker/regions'
import type { RegionIds } from '@/store/records/common'
import type { DealerStoreRecord, StoreToSave } from '@/store/records/dealers'
import { StoreStatus } from '@/utils/dealer-codes'

/** The folder of the attachment store for pictures of dealers and their stores. */
export const DEALER_FOLDER = 8

export interface StoreForm extends Omit<DealerStoreRecord, 'id' | 'region_name' | keyof RegionIds> {
  id?: number
  regionIds: number[]
}

export const blankStore = (): StoreForm => ({
  name: '',
  store_name: '',
  regionIds: [],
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

export const formOfStore = (store: DealerStoreRecord): StoreForm => ({
  ...store,
  regionIds: regionIdsOf(store),
})

/**
 * The blank form's 0 and 0 mean no location; one coordinate above 0 is enough for a location.
 */
export const isLocated = ({ latitude, longitude }: StoreForm) => latitude > 0 || longitude > 0

/**
 * A contact without a name goes under the phone number. Coordinates of 0 go as empty strings, and
 * a status other than enabled goes as disabled.
 */
export function storeToSave(form: StoreForm): StoreToSave {
  const phone = form.user?.phone ?? ''
  return {
    id: form.id ?? '',
    dealerId: form.dealer_brand_rel_id,
    name: form.name,
    industryId: form.industry?.id ?? '',
    phone,
    contacts: form.user?.name || phone,
    storeName: form.store_name,
    regionIds: form.regionIds,
    address: form.address,
    latitude: form.latitude || '',
    longitude: form.longitude || '',
    servicePhone: form.service_phone,
    shopFacadePath: form.shop_facade_path,
    status: form.status === StoreStatus.enabled ? StoreStatus.enabled : StoreStatus.disabled,
  }
}

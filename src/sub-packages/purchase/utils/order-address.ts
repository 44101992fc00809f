import { computed, shallowRef } from 'vue'
import { onEnter, onLoad, usePage } from '@/platform/pages'
import { commit, state } from '@/store'
import type { Delivery, PurchaseAddress } from '@/store/records/purchase'
import { defaultChoice, isAgreed, useAddressBook } from './address'

/** The address of an order that is being placed: the one picked or saved on a page above, else the default choice. */
export function useOrderAddress() {
  const book = useAddressBook()
  const picked = shallowRef<PurchaseAddress>()

  // What was saved before this page was opened was not meant for this order. After a reload it loads only when the
  // user comes back to it, with the address that he has saved on a later page.
  const ownId = usePage()?.id ?? 0
  onLoad(() => {
    if ((state.purchase.temporaryAddress.pageId ?? 0) < ownId) commit('initAdress')
  })
  onEnter(async () => {
    const handed = state.purchase.temporaryAddress
    if (handed.id) picked.value = handed as PurchaseAddress
    commit('initAdress')
    // The address may have been deleted on the page above.
    if (await book.load()) picked.value = book.data?.find(({ id }) => id === picked.value?.id)
  })

  return { book, address: computed(() => picked.value ?? defaultChoice(book.data ?? [])) }
}

/** The fields by which an order tells its address. */
export const deliveryOf = (address: Partial<PurchaseAddress> = {}): Delivery => ({
  consignee: address.consignee,
  phone: address.phone,
  province_id: address.province_id,
  city_id: address.city_id,
  area_id: address.area_id,
  address: address.address,
  address_id: address.id,
  is_promise: isAgreed(address) ? 1 : 2,
})

import { computed, shallowRef, watch } from 'vue'
import { onEnter, onLoad, useIsOnTop, usePage } from '@/platform/pages'
import { commit, state } from '@/store'
import type { Delivery, HandedAddress } from '@/store/records/purchase'
import { defaultChoice, isAgreed, presentEntry, useAddressBook } from './address'

/** The address of an order that is being placed: the one picked or saved on a page above, else the default choice. */
export function useOrderAddress() {
  const book = useAddressBook()
  const picked = shallowRef<HandedAddress>()
  const isOnTop = useIsOnTop()

  async function takeOver(): Promise<void> {
    const handed = state.purchase.temporaryAddress
    if (handed.province_id) picked.value = handed as HandedAddress
    commit('initAdress')
    if ((await book.load()) && picked.value) picked.value = presentEntry(book.data ?? [], picked.value)
  }

  // What was saved before this page was opened was not meant for this order. After a reload it loads only when the
  // user comes back to it, with the address that he has saved on a later page.
  const ownId = usePage()?.id ?? 0
  onLoad(() => {
    if ((state.purchase.temporaryAddress.pageId ?? 0) < ownId) commit('initAdress')
  })
  onEnter(takeOver)
  // On a slow network the user may be back before his address is saved.
  watch(
    () => state.purchase.temporaryAddress.province_id,
    isHanded => isHanded && isOnTop() && void takeOver(),
  )

  return { book, address: computed(() => picked.value ?? defaultChoice(book.data ?? [])) }
}

/** The fields by which an order tells its address. */
export const deliveryOf = (address: Partial<HandedAddress> = {}): Delivery => ({
  consignee: address.consignee,
  phone: address.phone,
  province_id: address.province_id,
  city_id: address.city_id,
  area_id: address.area_id,
  address: address.address,
  address_id: address.id ?? '',
  is_promise: isAgreed(address) ? 1 : 2,
})

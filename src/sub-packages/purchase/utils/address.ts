import { readRegions, regionIdsOf, regionsOf } from '@/components/address-picker/regions'
import { useLoad } from '@/flows/load'
import type { RegionIds } from '@/store/records/common'
import type { HandedAddress, PurchaseAddress } from '@/store/records/purchase'
import { navigate } from '@/utils/navigation'
import { keepRegions } from '@/utils/regions'

/** The brand has agreed on it: the buyer can change who receives, but not where. */
export const isAgreed = (address?: { is_promise?: number }): boolean => address?.is_promise === 1

/** Where an order goes unless the buyer picks another address. */
export const defaultChoice = (book: readonly PurchaseAddress[]): PurchaseAddress | undefined =>
  book.find(isAgreed) ?? book.find(address => address.is_default === 1) ?? book[0]

const contentOf = ({ consignee, phone, province_id, city_id, area_id, address }: HandedAddress) =>
  [consignee, phone, province_id, city_id, area_id, address].join()

/** The entry of a handed address as the book has it by now, unless it was deleted. A new one is known by its content. */
export function presentEntry(
  book: readonly PurchaseAddress[],
  handed: HandedAddress,
): HandedAddress | undefined {
  if (handed.id) return book.find(entry => entry.id === handed.id)
  return book.find(entry => contentOf(entry) === contentOf(handed)) ?? handed
}

export const useAddressBook = () => useLoad(ask => ask('getPurchaseAddressGetList'))

/** Names the levels that an address has; an agreed one may have a province only. */
export function useRegionNames(): (address: RegionIds) => string[] {
  readRegions()
  // The workbench fetches the regions, but a link leads past it.
  void useLoad(keepRegions).load().then(readRegions)
  return address => regionsOf(regionIdsOf(address)).map(region => region.name)
}

/** What the address form is opened for; with `consignee` an order page asks for the person who receives. */
export const addressTasks = {
  addAddress: { text: 'add', consignee: '', navTitle: '添加收货地址' },
  editAddress: { text: 'edit', consignee: '', navTitle: '编辑收货地址' },
  addConsignee: { text: 'add', consignee: 'consignee', navTitle: '添加收货人' },
  modifyConsignee: { text: 'edit', consignee: 'consignee', navTitle: '修改收货人' },
}
export type AddressTask = keyof typeof addressTasks

export interface EditedAddress {
  /** Empty for a new address. */
  id: number | ''
  isDefault: number
}

export function openAddressForm(task: AddressTask, edited: EditedAddress = { id: '', isDefault: 2 }): void {
  navigate({
    url: '/sub-packages/purchase/pages/purchase-order-center/receiving-address/add-receiving-address',
    data: { baseinfo: { ...edited, ...addressTasks[task] } },
  })
}

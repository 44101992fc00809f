/*
 * Lets a brand list, open, edit, enable and disable the stores of its dealers and agree a delivery
 * address with a store. A store is a company of its own, so its fields are written to the table of
 * companies and not to the dealer. Before anything is read or written, ownDealer or ownStore ties
 * the dealer or the store to the caller's company. Whether a store is enabled isn't among the
 * written fields but goes through setStoreEnabled, as the last step of both opening and editing.
 */
import type { PageData } from '../../src/store/records/common'
import type { DealerStoreRecord, PromiseAddress } from '../../src/store/records/dealers'
import { StoreStatus } from '../../src/utils/dealer-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import { latestFirst, mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { storeRecord } from '../model/dealer-replies'
import { openStore, setStoreEnabled, shopRegion } from '../model/dealer-stores'
import { dealerRegion, dealers, keeperOf, ownDealer, storeName, storesOf } from '../model/dealers'
import { agreedAddressOf, placeOf, setAgreedPlace } from '../model/delivery-addresses'
import { industryName } from '../model/industries'
import { companies } from '../model/organisation'
import { chosenRegion, regionLevels } from '../model/region-choice'

const listFields = { ...paging, id: read.id(), search_val: read.text(100) }

// The form also sends the administrator's phone, which isn't read: it is always the dealer's.
const storeFields = {
  id: read.id().optional(),
  dealer_id: read.id(),
  name: read.text(64).called('企业名称').required('请输入企业名称'),
  industry_id: read.id().or(0),
  status: read.oneOf(Object.values(StoreStatus)),
  store_name: read.text(64).called('门店名称').required('请输入门店名称'),
  region_ids: dealerRegion,
  address: read.text(200).called('门店地址').required('请输入门店地址'),
  service_phone: read.text(64).called('门店电话'),
  shop_facade_path: read.storedPath(),
  latitude: read.decimal(-90, 90).or(0),
  longitude: read.decimal(-180, 180).or(0),
}

const addressFields = {
  company_id: read.id(),
  ...regionLevels,
  address: read.text(128).called('约定收货地址').required('请输入约定收货地址'),
}

/** A store of one of the caller's dealers; else the call is refused. */
function ownStore({ db, company }: Call, id: number) {
  const store = companies(db).find({ id, closed: false })
  // The way goes from the store to the dealer who keeps it and from him to the caller's company.
  // The store returned below as present rests on this line: one that is unknown or closed must
  // yield no keeper, and own must refuse the absent id. A store of another brand gets the same
  // message as one that doesn't exist.
  const dealer = own(dealers(db), keeperOf(db, store)?.id, company, '门店不存在')
  return { dealer, store: store! }
}

export default (api: Api): void => {
  api.get(
    '/account/company/dealer/storeList',
    'dealer_use',
    listFields,
    (input, call): PageData<DealerStoreRecord> => {
      const dealer = ownDealer(call, input.id)
      // The search looks at the store's name as well as the company's, and runs before the paging,
      // so pages are cut from the matches.
      const found = storesOf(call.db, dealer).filter(store =>
        matches(input.search_val, storeName(store), store.name),
      )
      return mapPage(paged(latestFirst(found), input), store => storeRecord(call, dealer, store))
    },
  )

  api.get(
    '/account/company/dealer/storeDetail',
    'dealer_use',
    { id: read.id() },
    ({ id }, call): DealerStoreRecord => {
      const { dealer, store } = ownStore(call, id)
      return storeRecord(call, dealer, store)
    },
  )

  api.post('/account/company/dealer/addOrUpdateStore', 'dealer_use', storeFields, (input, call) => {
    // What stays in details is the address, the phone, the picture of the front and the position.
    // The name and the industry are split off because they are used for a new store alone.
    const { id, dealer_id, name, industry_id, status, store_name, region_ids, ...details } = input
    const shop = { ...details, ...region_ids, shop_name: store_name }
    const isEnabled = status === StoreStatus.enabled
    if (id) {
      const { dealer, store } = ownStore(call, id)
      // The region is written twice, once as the company's own and once under the names that
      // shopRegion gives it, so both move together.
      companies(call.db).update(id, { ...shop, ...shopRegion(region_ids) })
      return setStoreEnabled(call, dealer, store, isEnabled)
    }
    const dealer = ownDealer(call, dealer_id)
    // A form without an industry arrives here with 0. A number that has no name is refused before
    // the store is opened.
    if (!industryName(industry_id)) throw refuse('请选择所在行业')
    // The store has to be opened first, since setting up the company and enabling it both work on
    // the row that this returns.
    const store = openStore(call, dealer, { ...shop, name, industry_id })
    call.setUpCompany(store)
    setStoreEnabled(call, dealer, store, isEnabled)
  })

  const storeId = { company_id: read.id() }
  api.get(
    '/manage/purchase/address/getPromiseAddress',
    'dealer_use',
    storeId,
    ({ company_id }, call): PromiseAddress => {
      // Whether the store is the caller's is settled before its address is looked up. A store
      // without an agreed address gives an empty object and no error.
      const agreed = agreedAddressOf(call.db, ownStore(call, company_id).store.id)
      return agreed ? placeOf(agreed) : {}
    },
  )

  api.post('/manage/purchase/address/addPromiseAddress', 'dealer_use', addressFields, (input, call) => {
    const { store } = ownStore(call, input.company_id)
    const region = chosenRegion([input.province_id, input.city_id, input.area_id])
    // A province is the least that must be chosen: 330000 without a city or an area will do.
    if (!region.province_id) throw refuse('请选择约定收货区域')
    setAgreedPlace(call.db, store.id, { ...region, address: input.address })
  })
}

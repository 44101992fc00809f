/*
 * Prepares what ordering needs: the sundry goods, delivery addresses, filled carts and the people
 * who review each step. The goods come first because the cart lines name their SKUs by number.
 * Every address, cart and setting belongs to one company, and a person may have a cart in more
 * than one.
 */
import { ReviewType, SettingType } from '../../src/utils/purchase-codes'
import type { Seeding } from '../frame/api'
import { cartLines } from '../model/carts'
import { blankAddress, deliveryAddresses, type DeliveryAddress } from '../model/delivery-addresses'
import { saveSetting } from '../model/order-settings'
import { blankCategory, categories } from '../model/product-classes'
import { YES } from '../model/products'
import { brand, store, supplier } from './organisation'
import { addProducts } from './products/catalogue'
import { basePaints, sundries } from './products/sundries'

export const after = ['products']

/**
 * Shared base for the store's addresses; each entry adds its district and street. Two of them
 * carry is_default, so a company can have more than one default.
 */
const hangzhou = { ...blankAddress, company_id: store, province_id: 330000, city_id: 330100 }
const shanghai = { ...blankAddress, company_id: brand, province_id: 310000, city_id: 310100 }

// prettier-ignore
const addresses: DeliveryAddress[] = [
  { ...hangzhou, id: 301, area_id: 330106, address: '古墩路701号建材家居广场2楼B216', is_promise: YES },
  { ...hangzhou, id: 302, area_id: 330110, address: '良渚街道勾运路58号3号仓库', consignee: '孙五', phone: '13800000030', is_default: YES },
  { ...hangzhou, id: 303, area_id: 330105, address: '莫干山路1418号', consignee: '吴七', phone: '13800000032', is_default: YES },
  { ...hangzhou, id: 304, area_id: 330108, address: '江南大道3888号绿城春江明月花园12幢2单元1802室（工地，货车请走北门）', consignee: '欧阳建国', phone: '13957100304' },
  { ...shanghai, id: 305, area_id: 310112, address: '莘庄工业区申富路128号成品仓', consignee: '王一', phone: '13800000007', is_default: YES },
]

/**
 * Keys are SKU ids, mostly those fixed in the sundries: 103 and 104 are the two sizes of product
 * 11, while 121 is derived from product 12. User 7 has a cart in both companies.
 */
const carts: [company_id: number, user_id: number, countsBySku: Record<number, number>][] = [
  [store, 30, { 101: 2, 102: 8, 105: 5, 106: 3 }],
  [store, 7, { 103: 10, 104: 2, 121: 11, 9031: 18 }],
  [brand, 7, { 9041: 120, 9061: 40, 9071: 6 }],
]

export default (seeding: Seeding): void => {
  const { db } = seeding
  // Must precede the sundries, whose class is looked up by name. Sort 3 places it after the
  // supplier's two existing top classes.
  categories(db).insert({ ...blankCategory, id: 130, company_id: supplier, name: '辅材', sort: 3 })
  addProducts(seeding, supplier, sundries)
  addProducts(seeding, brand, basePaints)

  for (const address of addresses) deliveryAddresses(db).insert(address)

  // Called ahead of the inserts, as the cart lines carry no ids of their own.
  cartLines(db).reserveId(200)
  for (const [company_id, user_id, counts] of carts)
    for (const [sku, goods_count] of Object.entries(counts))
      cartLines(db).insert({ company_id, user_id, goods_sku_id: Number(sku), goods_count })

  const { storeReview, businessReview, financeReview, shipping, logistics } = SettingType
  // The brand's four steps all go to user 7; the store has just its own review, by user 30.
  for (const type of [businessReview, financeReview, shipping, logistics])
    saveSetting(db, brand, type, { review_type: ReviewType.persons, reviewer: [7] })
  saveSetting(db, store, storeReview, { review_type: ReviewType.persons, reviewer: [30] })
}

/*
 * Holds the request fields that several order routes share, so that ids, decisions, piece counts
 * and addresses are read under the same limits in each of them. Larger field sets are built by
 * spreading the smaller ones, and exactPlace adds the checks that concern an address as a whole.
 */
import { OrderDecision } from '../../../src/utils/purchase-codes'
import { refuse } from '../../frame/api'
import * as read from '../../frame/read'
import type { DeliveryPlace } from '../../model/delivery-addresses'
import { MAX_PIECES } from '../../model/order-goods'
import { chosenRegion, regionLevels } from '../../model/region-choice'

export const byId = { id: read.id() }

export const reason = read.text(200).called('理由')

export const decisionFields = { ...byId, status: read.oneOf(Object.values(OrderDecision)), reason }

export const pieceCount = read.whole(1, MAX_PIECES).called('数量')

export const chosenGoods = read
  .list(read.record({ goods_sku_id: read.id(), goods_count: pieceCount }), 500)
  .required('请选择商品')

export const addressFields = {
  ...regionLevels,
  address: read.text(200).called('详细地址'),
  consignee: read.text(20).called('收货人'),
  phone: read.mobile(),
}

/** A place that a carrier can find. Only the one that the brand agreed to may be less exact. */
export function exactPlace({ province_id, city_id, area_id, address }: DeliveryPlace): DeliveryPlace {
  // A city_id of 0 counts as not chosen. The area isn't checked here but goes on to chosenRegion
  // with the other two levels.
  if (!city_id) throw refuse('请选择收货地址')
  if (!address) throw refuse('请输入详细地址')
  return { ...chosenRegion([province_id, city_id, area_id]), address }
}

/*
 * Handles the way of the goods from the seller to the buyer: what is left to ship, the shipping
 * itself, the entry of a waybill and the list of waybills. Pieces are counted twice per order
 * line, once as shipped and once as entered with a carrier, and the two steps need different
 * rights. The seller's routes start from soldOrder, while the waybill list is open to either side
 * through visibleOrder.
 */
import type { Shipment, ShipList } from '../../src/store/records/purchase'
import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { checkOrderRight, eitherSide, soldOrder, visibleOrder } from '../model/order-access'
import { enterLogistics, ship } from '../model/order-life'
import { tellDispatched, tellShipped } from '../model/order-messages'
import { itemsOf, progressOf, shippingOf, waybillsOf } from '../model/orders'
import { priceWriter } from '../model/supply-prices'
import { byId, pieceCount } from './orders/fields'

/**
 * The outer id is the order's, the one inside order_items is that of an order line.
 */
const shipFields = { ...byId, order_items: read.list(read.record({ ...byId, ship_count: pieceCount }), 500) }

const logisticsFields = {
  ...shipFields,
  name: read.text(30).called('物流公司').required('请输入物流公司'),
  number: read.text(100).called('物流单号').required('请输入物流单号'),
  phone: read.text(30).called('物流电话'),
  remark: read.text(200).called('备注'),
  photo_paths: read.storedPaths(3).required('请上传凭证'),
}

export default (api: Api): void => {
  api.get('/manage/purchase/index/getShipList', 'supply_order_use', byId, ({ id }, call): ShipList => {
    const order = soldOrder(call, id)
    checkOrderRight(call, order, 'supplier_ship', 'business_logistics')
    const price = priceWriter(call)
    // send_count is what remains to be shipped: a line of 10 pieces with 4 shipped shows 6.
    const goods_items = shippingOf(call.db, order).items.map(item => ({
      id: item.id,
      goods_name: item.goods_name,
      sku_name: item.sku_name,
      dealer_price: price(item.dealer_price),
      is_ship: progressOf(item.ship_count, item.goods_count),
      ship_count: item.ship_count,
      send_count: item.goods_count - item.ship_count,
      ship_logistic_count: item.ship_logistic_count,
    }))
    return { id, goods_items }
  })

  api.post(
    '/manage/purchase/index/addSupplierShip',
    'supply_order_use',
    shipFields,
    ({ id, order_items }, call) => {
      const order = soldOrder(call, id)
      checkOrderRight(call, order, 'supplier_ship')
      // The shipment is booked before the message is made from its result, so a refused shipment
      // tells nobody.
      tellShipped(call, ship(call, order, order_items))
    },
  )

  api.post(
    '/manage/purchase/index/addBrandShip',
    'supply_order_use',
    logisticsFields,
    ({ id, order_items, ...waybill }, call) => {
      const order = soldOrder(call, id)
      checkOrderRight(call, order, 'business_logistics')
      // The rest pattern has already taken id and order_items out of waybill; the lines go back in
      // under the name items, which is how the list below reads them.
      tellDispatched(call, enterLogistics(call, order, { ...waybill, items: order_items }), waybill)
    },
  )

  api.get(
    '/manage/purchase/index/getLogisticsList',
    eitherSide,
    byId,
    ({ id }, call): { logistics_list: Shipment[] } => {
      const order = visibleOrder(call, id)
      const ordered = itemsOf(call.db, order)
      // Turns the order of waybillsOf round, so the waybill it returns last is listed first.
      const logistics_list = waybillsOf(call.db, order)
        .reverse()
        .map(({ id, name, number, phone, remark, photo_paths, items }) => ({
          id,
          name,
          number,
          phone,
          remark,
          photo_urls: photo_paths.map(call.link),
          goods_items: items.map(({ id, ship_count }) => {
            // A waybill line stores just an id and a count, so the names and the photo come from
            // the order line with that id. This relies on a waybill holding no line from outside
            // its order.
            const { goods_name, sku_name, photo_path } = ordered.find(item => item.id === id)!
            return { id, goods_name, sku_name, photo_url: call.link(photo_path), ship_count }
          }),
        }))
      return { logistics_list }
    },
  )
}

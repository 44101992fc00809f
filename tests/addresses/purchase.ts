/*
 * Lists the purchase pages as seen from both sides of an order. Single entries come with their
 * full address, while two groups of short paths get their prefix from a `map`. The first group
 * also gets an account in `as`; the second stays plain strings and is opened by the brand's owner.
 * Which group a path stands in therefore decides both its folder and its visitor.
 */
import type { Addresses } from '../addresses'

/**
 * The groups are spread because a nested array would not fit `Addresses`. In `place-order` each
 * value is JSON, even the name with its own quotes, and goods 11 with SKU 103 must agree between
 * `baseInfo` and `goodsItem`. `URLSearchParams` writes a space as `+`, which `decodeURIComponent`
 * leaves as it is; these values hold none.
 */
export default [
  '/sub-packages/purchase/pages/purchase-order-center/order-detail?id=407',
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/order-detail?id=402&txt=placeOrder',
    as: '13800000030',
  },
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/store-all-order?defaultTab=4',
    as: '13800000030',
  },
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/order-operation/to-be-confirmed?id=402',
    as: '13800000030',
  },
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/order-operation/confirm-order?id=402',
    as: '13800000030',
  },
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/order-operation/fast-warehouse',
    isBare: true,
  },
  ...[
    'my-purchase/my-purchase',
    'my-purchase/product-list/product-list?id=12',
    `my-purchase/product-list/product-detail?baseInfo=${encodeURIComponent('{"id":10,"supplier":[{"id":12,"name":"示范品牌"}],"isShowBuy":true}')}`,
    'purchase-vehicle/purchase-vehicle',
    'purchase-order-center/store-order',
    `my-purchase/place-order?${new URLSearchParams({
      baseInfo: '[{"id":103,"goods_id":11,"name":"5kg","dealer_price":"12.00"}]',
      goodsItem: '[{"goods_id":11,"goods_sku_id":103,"goods_count":5}]',
      supplier: '[{"id":12,"name":"示范品牌"}]',
      name: '"弹性面漆"',
    })}`,
    `my-purchase/car-place-order?cartIds=${encodeURIComponent('[201,202,203]')}`,
    'purchase-order-center/order-operation/buy-again-order?id=407',
    'purchase-order-center/receiving-address/receiving-address',
    'purchase-order-center/receiving-address/add-receiving-address',
  ].map(page => ({ address: `/sub-packages/purchase/pages/${page}`, as: '13800000030' })),
  ...[
    `order-operation/review-order?id=401&txt=${encodeURIComponent('商务审核')}`,
    'logistics/deliver-goods?id=404',
    'logistics/fill-in-logistics?id=408',
    'logistics/logistics-info?id=405',
    'setting/setting?type=2',
    'setting/select-personnel?type=3',
  ].map(page => `/sub-packages/purchase/pages/purchase-order-center/${page}`),
  {
    address: '/sub-packages/purchase/pages/purchase-order-center/order-operation/confirm-receipt?id=405',
    as: '13800000030',
  },
  { address: '/sub-packages/purchase/pages/purchase-order-center/setting/select-role', isBare: true },
] satisfies Addresses

import type { Addresses } from '../addresses'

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
] satisfies Addresses

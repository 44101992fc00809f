/*
 * Lists the product pages for creating, selecting and setting up goods. Some take only an id,
 * others a JSON object in `info`, which is encoded so that its quotes and braces stay inside one
 * query value. `init-class` is opened by another account together with its `company_id`.
 */
import type { Addresses } from '../addresses'

/**
 * Forms that serve two purposes stand twice: `add-edit-class` gets `info` with `lv=2` but
 * `isAdd=true` with `lv=1`, and `attribute-add-edit` needs an id only with `type=edit`.
 */
export default [
  '/sub-packages/product/pages/create-product/create-product-base-info?type=odd&productId=82',
  '/sub-packages/product/pages/create-product/create-product-base-info?type=double',
  '/sub-packages/product/pages/product/product-detail?id=82',
  { address: '/sub-packages/product/pages/setting/init-class?company_id=91', as: '13800000030' },
  `/sub-packages/product/pages/setting/add-edit-class?lv=2&info=${encodeURIComponent('{"id":11}')}`,
  '/sub-packages/product/pages/setting/add-edit-class?lv=1&isAdd=true',
  `/sub-packages/product/pages/setting/unit-add-edit?isEdit=true&info=${encodeURIComponent('{"id":61,"name":"箱","status":1}')}`,
  '/sub-packages/product/pages/setting/attribute-add-edit?type=add',
  '/sub-packages/product/pages/setting/attribute-add-edit?type=edit&id=2',
  '/sub-packages/product/pages/product/selection-shop?company_id=13&name=示范供货',
  '/sub-packages/product/pages/product/selection-detail?id=902&company_id=13',
  '/sub-packages/product/pages/product/selection-edit?productId=1201',
  '/sub-packages/product/pages/product/single-pro-edit?productId=501',
  '/sub-packages/product/pages/products-combination/products-information?productId=503',
] satisfies Addresses

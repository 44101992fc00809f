import type { ProductCartEntry, ProductRecord, ProductSku } from '@/store/records/products'

// What the gallery of components shows. The ids are below 0, so that they name nothing of a real cart.

const sku = (id: number, name: string) => ({ id, name, photo_url: '' }) as ProductSku

export const sampleProduct: ProductRecord = {
  id: -1,
  name: '示例地板',
  create_type: 1,
  specs: 2,
  is_combination: 2,
  sku_list: [sku(-1, '8mm'), sku(-2, '12mm')],
  photo_urls: [],
  goods_unit: '箱',
  dealer_price: '128.00',
  weight: '16.00',
  stock: 50,
  tag_id: 1,
  status: 1,
  sales_status: 1,
  is_sales: 1,
}

export const sampleCards = (): ProductCartEntry[] =>
  [
    sampleProduct,
    { ...sampleProduct, id: -2, name: '示例墙漆', specs: 1 },
    { ...sampleProduct, id: -3, name: '示例门锁', specs: 1, status: 2 },
  ].map((addProducts, place) => ({
    addProducts,
    number: place + 2,
    selectSkuId: -1,
    selectSkuValue: '8mm',
    selectIndex: 0,
    imgUrl: '',
  }))

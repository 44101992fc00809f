/*
 * Takes stored products into their form with `editedProduct` and back out with `productSave`, and
 * compares what would be sent. `stored` lays the fields of a test over a product with one SKU.
 */
import { expect, test } from 'vitest'
import type { ProductDetail } from '@/store/records/products'
import { editedProduct, productSave, withExclusivePrices } from './edited-product'

const sku = { id: 8, name: '白', dealer_price: '12.00', stock: 3, md5_key: 'a1', barcode: '690' }
const product = { id: 1, name: '刷子', create_type: 1, specs: 1, sku_list: [sku] }
const stored = (fields: object = {}) => editedProduct({ ...product, ...fields } as object as ProductDetail)

test('a stored product goes back whole, whatever its form shows and its reply lacks', () => {
  const edited = stored({ video_path: 'a.mp4', is_sales: 2, purchase_num: 5 })
  // The form's `sku_name` wins over the stored `name`, and both are sent as 米白.
  edited.sku_list[0]!.sku_name = '米白'
  const saved = productSave(edited)
  expect(saved).toMatchObject({
    ...{
      action: 'update',
      video_path: 'a.mp4',
      is_sales: 2,
      purchase_num: 5,
      content: '""',
      photo_paths: [],
    },
    sku_list: [{ id: 8, name: '米白', sku_name: '米白', dealer_price: 12, stock: '3', barcode: '690' }],
  })
  // Needs a check of its own, since `toMatchObject` passes over extra fields.
  expect(saved.sku_list[0]).not.toHaveProperty('md5_key')
})

// `'0.00'` is a filled string but still counts as zero, so the dealer price of 12 takes its place.
test.each([undefined, '', 0, '0.00'])(
  'a stored exclusive price of %o is the dealer price',
  old_dealer_price => {
    const edited = withExclusivePrices(stored({ sku_list: [{ ...sku, old_dealer_price }] }))
    expect(productSave(edited).sku_list[0]).toMatchObject({ old_dealer_price: 12, cost_price: 0 })
  },
)

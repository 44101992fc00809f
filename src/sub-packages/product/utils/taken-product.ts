import { useQuery } from '@/flows/query'
import { useSubmit } from '@/flows/submit'
import { dispatch } from '@/store'
import type { ProductDetail, TakenProductSave } from '@/store/records/products'
import { navigate } from '@/utils/navigation'

/** The whole product that the page before has handed on; nothing when the page was opened without one. */
export function useHandedProduct(): ProductDetail | undefined {
  const { detail } = useQuery({ detail: {} as Partial<ProductDetail> })
  return detail.sku_list ? (detail as ProductDetail) : undefined
}

/** What is sent to make an offer, with the buyer's settings in it, a product of his own catalogue. */
export const takenRecord = (offer: ProductDetail): TakenProductSave => ({
  ...offer,
  action: 'add',
  create_type: 3,
  supplier_goods_id: offer.id,
  sales_status: offer.is_sales === 2 ? 2 : offer.sales_status,
  sku_list: offer.sku_list.map(sku => ({ ...sku, supplier_sku_id: sku.id, sku_name: sku.name })),
})

/** What is sent to save a taken product that was edited. */
export const editedRecord = (product: ProductDetail): TakenProductSave => ({
  ...product,
  action: 'update',
  sku_list: product.sku_list.map(sku => ({ ...sku, sku_name: sku.name })),
})

/** Saves a taken product once, and puts the product list in the page's place. */
export function useTakenSave() {
  const submit = useSubmit()
  const save = (toSave: () => TakenProductSave | Promise<TakenProductSave>) =>
    submit.run(async () => {
      if ((await dispatch('addOrUpdateProduct', await toSave(), submit.entry))?.code !== 0) return false
      submit.leave(() => navigate({ url: '/sub-packages/product/pages/product/my-product' }, 'redirect'))
      return true
    })
  return { submit, save }
}

import { watch } from 'vue'
import { useLoad } from '@/flows/load'
import type { ProductDetail } from '@/store/records/products'

/** Looks up the class and the unit that a product names, as soon as the product is there. */
export function useClassAndUnit(
  product: () => Pick<ProductDetail, 'goods_type_id' | 'goods_unit_id'> | undefined,
) {
  const productClass = useLoad(ask => ask('getProductDetail', { id: product()?.goods_type_id }))
  const unit = useLoad(ask => ask('getUnitDetail', { id: product()?.goods_unit_id }))
  watch(
    product,
    record => {
      // A product whose class was deleted has none.
      if (record?.goods_type_id) void productClass.load()
      if (record?.goods_unit_id) void unit.load()
    },
    { immediate: true },
  )
  return { productClass, unit }
}

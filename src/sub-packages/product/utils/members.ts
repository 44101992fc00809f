import type { MemberProduct, MemberSave, ProductCartEntry, ProductSku } from '@/store/records/products'
import { choiceText, hasSpecGroups, type ChosenValues } from './sku-match'

/** The members as a combination is saved with them: those that can't be had any more are left out. */
export const memberRows = (cart: ProductCartEntry[]): MemberSave[] =>
  cart
    .filter(({ addProducts }) => addProducts.status === 1)
    .map(({ addProducts, number, selectSkuId }) => ({
      payment: addProducts.dealer_price ?? 0,
      goods_count: number,
      goods_id: addProducts.id,
      goods_sku_id: selectSkuId,
    }))

/** A member read from a saved combination has no SKUs, but its own weight. */
const weightOf = ({ addProducts, selectSkuId }: ProductCartEntry) =>
  Number((addProducts.sku_list?.find(({ id }) => id === selectSkuId) ?? addProducts).weight) || 0

/** What all members weigh together, in kilograms. */
export const totalWeight = (cart: ProductCartEntry[]): number =>
  Number(cart.reduce((sum, entry) => sum + weightOf(entry) * entry.number, 0).toFixed(2))

/** Another SKU for a member, as the store's `modifyProduct` takes it. */
export const skuChoice = (product: MemberProduct, sku: ProductSku, chosen: ChosenValues) => ({
  skuId: sku.id,
  imgUrl: sku.photo_url ?? '',
  index: product.sku_list!.findIndex(({ id }) => id === sku.id),
  selectVal: hasSpecGroups(product) ? choiceText(product, chosen)! : sku.name,
  selectObj: chosen,
})

export type SkuChoice = ReturnType<typeof skuChoice>

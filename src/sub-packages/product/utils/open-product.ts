import { reactive } from 'vue'
import type { RecordForm } from '@/flows/record'
import { dispatch } from '@/store'
import type { ProductDetail } from '@/store/records/products'
import { newEntry, type Entry } from '@/utils/entry'
import { isSame } from '@/utils/merge'
import { productSave, type EditedProduct } from './edited-product'
import type { SkuRow } from './sku-rows'

/** The form of a product, which may go over two pages. */
export interface OpenProduct {
  record: RecordForm<EditedProduct>
  /** Of the form as a whole, however often its second step is opened. */
  entry: Entry
  /** The form has made its product: saved once more, it would make a second one. */
  isAdded: boolean
  /** What the second step holds, once it was open: it stays for who goes back to the first one. */
  secondStep?: { form: SecondStepForm; own?: object }
}

export type SecondStepForm = Pick<EditedProduct, 'purchase_type' | 'purchase_num' | 'sku_list'>

export const openProduct = (record: RecordForm<EditedProduct>): OpenProduct =>
  reactive({ record, entry: newEntry(), isAdded: false })

/** SKUs belong to their spec groups: beside those of other groups, or of a single spec, they don't fit in. */
async function wholeProduct({ form, saved, toSave }: RecordForm<EditedProduct>): Promise<EditedProduct> {
  const product = await toSave()
  const groupsOf = ({ specs, sku_unit_data }: EditedProduct) => [specs, sku_unit_data]
  if (!saved || isSame(groupsOf(product), groupsOf(saved))) return product
  const ownIds = form.sku_list.map(({ id }) => id)
  const isOwn = ({ id }: SkuRow) => ownIds.includes(id)
  // A row that a colleague has removed but that was edited here comes back as the form's own object.
  const isHis = (row: SkuRow) => !form.sku_list.includes(row)
  const fits = isSame(groupsOf(form), groupsOf(saved)) ? isHis : isOwn
  return { ...product, sku_list: product.sku_list.filter(fits) }
}

/** Saves both steps as one; answers whether the server has taken them. */
export async function saveProduct(open: OpenProduct): Promise<boolean> {
  const product = productSave(await wholeProduct(open.record))
  const reply = await dispatch('addOrUpdateProduct', product, open.entry)
  if (reply?.code !== 0) return false
  open.isAdded = product.action === 'add'
  return true
}

/** Hands the form of a first step to the second one. When the app is reloaded there, it is gone. */
function handOver<T>() {
  let handed: T | undefined
  return {
    give: (form: T) => void (handed = form),
    take() {
      const form = handed
      handed = undefined
      return form
    },
  }
}

export const nextStep = handOver<OpenProduct>()
export const nextStepOfTaken = handOver<RecordForm<ProductDetail>>()

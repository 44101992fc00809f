/*
 * Fills parts of a product's form from other pages. Each function opens a page through `pick`,
 * waits for the answer and writes it into the shared `product.form`; without an answer the form
 * stays as it was.
 */
import { commit } from '@/store'
import type { Loaded } from '@/flows/load'
import { pickEvent, usePick } from '@/flows/pick'
import type { RecordForm } from '@/flows/record'
import type { Named } from '@/store/records/common'
import type { GoodsClass, ProductUnit, RichContent } from '@/store/records/products'
import { contentOf, descriptionOf, type EditedProduct } from './edited-product'

export const productUnit = pickEvent<Named>('productUnit')
/** Named "地板-木地板" for a class of the second level. */
export const productClassPath = pickEvent<Named>('productClassPath')
export const productDescription = pickEvent<RichContent>('productDescription')

/** The tree travels in the address, so it goes with names and ids only. */
const namesOnly = ({ id, name, children }: GoodsClass): GoodsClass => ({
  id,
  name,
  children: children?.map(namesOnly),
})

/** The fields of a product's form that are filled on pages of their own. */
export function useProductPicks(
  product: RecordForm<EditedProduct>,
  choices: Loaded<{ units?: ProductUnit[]; classes?: GoodsClass[] }>,
) {
  const pick = usePick()

  async function pickUnit(): Promise<void> {
    // Until the choices have loaded, `unitList` is undefined, and the page opens all the same.
    const unit = await pick(productUnit, {
      url: '/sub-packages/product/pages/create-product/select-unit/select-unit',
      data: { baseInfo: { unitList: choices.data?.units, goods_unit_id: product.form.goods_unit_id } },
    })
    // Name and id are written together, so that the unit shown and the unit's id can't drift
    // apart.
    if (unit) Object.assign(product.form, { goods_unit: unit.name, goods_unit_id: unit.id })
  }

  async function pickClass(): Promise<void> {
    const { terminal_b, terminal_c } = product.form
    // The classes are cut down to names and ids at each level before they go into the page's data.
    const chosen = await pick(productClassPath, {
      url: '/sub-packages/product/pages/create-product/select-type/select-type',
      data: { baseInfo: { typeList: choices.data?.classes?.map(namesOnly), terminal_b, terminal_c } },
    })
    if (chosen) Object.assign(product.form, { goods_type: chosen.name, goods_type_id: chosen.id })
  }

  async function editDescription(): Promise<void> {
    // Goes into the store before the page opens, since the call below hands over no data.
    commit('setInitialRichContent', descriptionOf(product.form))
    const description = await pick(productDescription, {
      url: '/sub-packages/product/pages/create-product/edit-text/edit-text',
    })
    if (description) product.form.content = contentOf(description)
  }

  return { pickUnit, pickClass, editDescription }
}

import type { SpecGroup } from '@/store/records/products'
import { isSoldTo, type EditedProduct } from './edited-product'
import { newSkuRow, pictureFault, type SkuRow } from './sku-rows'
import { generatedRows } from './spec-groups'

// The rules of the single-product editor. A product without an id is being created.

const hasOnlyDigits = (text: string) => /^(\d[\d.]*)?$/.test(text)

/** Why the prices of this SKU don't do for the channels that are on. */
export function priceFault(product: EditedProduct, sku: SkuRow): string | undefined {
  const isPrice = (typed: string) => typed !== '' && hasOnlyDigits(product.id ? String(Number(typed)) : typed)
  if (isSoldTo(product, 'terminal_b') && !isPrice(sku.dealer_price)) return '请正确输入B端供应价类型'
  if (isSoldTo(product, 'terminal_c') && !isPrice(sku.sales_price)) return '请正确输入C端供应价类型'
}

export function firstStepFault(product: EditedProduct): string | undefined {
  const isForSale = product.is_sales === 1
  if (isForSale && !product.sales_type) return '销售类型为必填'
  if (!product.name || !product.goods_unit || !product.goods_type) return '请输入名称,单位,分类'
  if (!product.sku_list.length) return '请填写产品规格'
  if (isForSale && product.sales_type === 1 && !hasOnlyDigits(product.delivery_time))
    return '请正确输入预计发货天数'
  const singlePriceFault = product.specs === 1 ? priceFault(product, product.sku_list[0]!) : undefined
  return singlePriceFault ?? product.sku_list.map(pictureFault).find(Boolean)
}

/** Why the panel of specs can't be closed with 保存. */
export function specsFault(product: EditedProduct): string | undefined {
  const rows = product.sku_list
  if (isSoldTo(product, 'terminal_b') && rows.some(sku => !sku.dealer_price)) return '请输入成本价和B端供应价'
  if (isSoldTo(product, 'terminal_c') && rows.some(sku => !sku.sales_price))
    return '请输入成本价和C端供零售价'
  // The cost of a stored product can't be typed here.
  if (!product.id && rows.some(sku => !sku.cost_price)) return '请输入成本价'
}

/** A SKU for each combination of values. */
export const combinedSkus = (groups: SpecGroup[], known: SkuRow[]): SkuRow[] =>
  groups.length
    ? generatedRows(groups, known, ({ sku_name, sku_data = [] }) =>
        newSkuRow({
          sku_name,
          sku_data: sku_data.map(({ name, value }) => ({ name, value: value.split(':')[0]! })),
        }),
      )
    : []

import type { Money } from '@/store/records/common'
import type { ProductSku, SkuSave } from '@/store/records/products'
import { isDecimal, twoDecimals } from '@/utils/money'
import { isShelfPrice } from './prices'

export const priceFields = [
  { field: 'cost_price', label: '成本价', message: '请正确填写成本价' },
  { field: 'old_dealer_price', label: '专享价', message: '请正确填写专享价' },
  { field: 'dealer_price', label: '采购价', message: '请正确填写采购价' },
  { field: 'market_price', label: '划线价', message: '请正确填写市场价' },
] as const

export type PriceField = (typeof priceFields)[number]['field']

/** What batch entry gives to all SKUs at once. */
export type SkuTerms = Record<PriceField | 'stock', string> & { is_check_stock: number }

/** A SKU while it is edited: figures are held as they were typed. A new one has no id. */
export interface SkuRow extends SkuTerms, Partial<Pick<ProductSku, 'id' | 'sku_data' | 'export_type'>> {
  /** Its key on the screen. */
  testIndex: number
  sku_name: string
  number: string
  weight: string
  purchase_num: string
  /** Only the older editors show it. */
  sales_price: string
  /** The picture that is shown; it has no `photo_path` until it is stored. */
  photo_url: string
  photo_path: string
}

let lastKey = 0
export const nextKey = (): number => ++lastKey

export const blankTerms = (): SkuTerms => ({
  cost_price: '',
  old_dealer_price: '',
  dealer_price: '',
  market_price: '',
  is_check_stock: 2,
  stock: '0',
})

export const newSkuRow = (fields: Partial<SkuRow> = {}): SkuRow => ({
  testIndex: nextKey(),
  sku_name: '',
  number: '',
  weight: '',
  purchase_num: '1',
  sales_price: '',
  photo_url: '',
  photo_path: '',
  ...blankTerms(),
  ...fields,
})

const asText = (figure: string | number | undefined) => String(figure ?? '')

/** The row has also what no form shows, but the key by which pickers find the SKU: that is the server's. */
export const skuRowOf = ({ md5_key: _key, ...sku }: ProductSku): SkuRow => ({
  ...sku,
  testIndex: nextKey(),
  sku_name: sku.name,
  cost_price: asText(sku.cost_price),
  old_dealer_price: asText(sku.old_dealer_price),
  dealer_price: asText(sku.dealer_price),
  market_price: asText(sku.market_price),
  sales_price: asText(sku.sales_price),
  weight: asText(sku.weight),
  stock: asText(sku.stock),
  purchase_num: asText(sku.purchase_num || 1),
  photo_path: sku.photo_path ?? '',
  photo_url: sku.photo_url ?? '',
})

/** The fields that change when the user leaves a price: a dealer price also fills an empty exclusive price. */
export function afterPriceLeft(row: SkuTerms, field: PriceField): Partial<SkuTerms> {
  const price = twoDecimals(row[field])
  const fillsExclusive = field === 'dealer_price' && isDecimal(price) && Number(row.old_dealer_price) === 0
  return { [field]: price, ...(fillsExclusive && { old_dealer_price: price }) }
}

export const minimumOrderMessage = (typed: string): string | false =>
  typed ? typed.length > 4 && '起购数量不能超过4个字符' : '请正确填写起购数量'

interface SaveRules {
  isCombination: boolean
  isOnShelf: boolean
}

export const pictureFault = (row: SkuRow): string | undefined =>
  row.photo_url && !row.photo_path ? '规格图还没有上传成功，请重试或删除' : undefined

function rowFault(row: SkuRow, { isCombination, isOnShelf }: SaveRules): string | undefined {
  if (isCombination && (!row.sku_name || row.sku_name.length > 50)) return '请正确输入规格名称'
  if (row.sku_name.length > 50) return '规格名称不能超过50个字符'
  if (row.weight && !isDecimal(row.weight)) return '请正确输入重量(数字类型)'
  if (isOnShelf && !isShelfPrice(row.old_dealer_price)) return '请正确输入专享价格'
  if (isOnShelf && !isShelfPrice(row.dealer_price)) return '请正确输入采购价格'
  return pictureFault(row) ?? priceFields.find(({ field }) => row[field] && !isDecimal(row[field]))?.message
}

/** The first row that can't be saved, and why. */
export function firstFault(rows: SkuRow[], rules: SaveRules): { row: SkuRow; message: string } | undefined {
  for (const row of rows) {
    const message = rowFault(row, rules)
    if (message) return { row, message }
  }
}

/** A text that is no number goes out as it is, for the server to refuse. */
const priceOf = (typed: string): Money => (Number.isNaN(Number(typed)) ? typed : Number(typed))

export const skuPayload = ({ testIndex: _key, photo_url: _shown, ...row }: SkuRow): SkuSave => ({
  ...row,
  name: row.sku_name,
  cost_price: priceOf(row.cost_price),
  dealer_price: priceOf(row.dealer_price),
  old_dealer_price: priceOf(row.old_dealer_price),
  sales_price: priceOf(row.sales_price),
  market_price: priceOf(row.market_price),
})

/** Batch entry as it begins: without a stock state, so that each SKU keeps its own until one is chosen. */
export const blankBatch = (): SkuTerms => ({ ...blankTerms(), is_check_stock: 0, stock: '' })

/** What batch entry changes in the SKUs: what was left empty stays. */
export function batchChanges(terms: SkuTerms): Partial<SkuTerms> {
  const stock = terms.is_check_stock === 1 ? terms.stock : terms.is_check_stock && '0'
  return Object.fromEntries(Object.entries({ ...terms, stock }).filter(([, entered]) => entered))
}

/** The same for one SKU: an exclusive price that is the dealer price stands for it, and goes with it. */
export function changesOf(row: SkuRow, changes: Partial<SkuTerms>): Partial<SkuTerms> {
  const { dealer_price, old_dealer_price } = row
  const goesAlong = changes.dealer_price && old_dealer_price && old_dealer_price === dealer_price
  return goesAlong ? { old_dealer_price: changes.dealer_price, ...changes } : changes
}

/** Batch entry for named SKUs: exactly `count` rows, with the changes. */
export const rebuiltRows = (rows: SkuRow[], count: number, changes: Partial<SkuTerms>): SkuRow[] =>
  Array.from({ length: count }, (_, place) => {
    const row = rows[place] ?? newSkuRow()
    return { ...row, ...changesOf(row, changes), testIndex: nextKey() }
  })

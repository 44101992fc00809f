import { toCents } from '../../../src/utils/money'
import type { Seeding } from '../../frame/api'
import type { Motif } from '../../demo/media'
import { daysFrom, stamp } from '../../frame/time'
import { attributeGroups, valueIn, type AttributeValue } from '../../model/product-attributes'
import { categories } from '../../model/product-classes'
import { unitNamed } from '../../model/product-units'
import { blankProduct, blankSku, NO, products, skus, YES, type Product, type Sku } from '../../model/products'

type Picture = [motif: Motif, variant: number]

/** A SKU with its dealer price in yuan; values of spec groups stand in place of a name. */
type Variant = [name: string | string[], yuan: number, more?: Partial<Sku>]

export interface Entry extends Partial<Product> {
  id: number
  name: string
  className: string
  unit: string
  picture: Picture
  variants: Variant[]
  /** The names of its spec groups, whose values are those of the variants. */
  groups?: string[]
  /** The name of an attribute group, and values by the names of its fields. */
  attributes?: [group: string, values: Record<string, AttributeValue['value']>]
  /** The paragraphs of the rich description. */
  story?: string[]
  /** The weight of each SKU. */
  kilograms?: number
}

/** SKUs are numbered after their product: 811 is the first of product 81. */
export const skuId = (goods_id: number, place = 0): number => goods_id * 10 + place + 1

export const inStock = (stock: number) => ({ is_check_stock: YES, stock })

/** Writes the products of one class in short. */
export const range =
  (className: string, unit: string, motif: Picture[0], common: Partial<Entry> = {}) =>
  (
    id: number,
    name: string,
    number: string,
    look: number,
    variants: Variant[],
    more?: Partial<Entry>,
  ): Entry => ({
    id,
    name,
    number,
    className,
    unit,
    variants,
    picture: [motif, look],
    ...common,
    ...more,
  })

const richText = (paragraphs: string[]) =>
  JSON.stringify({
    html: paragraphs.map(text => `<p>${text}</p>`).join(''),
    text: paragraphs.map(text => `${text}\n`).join(''),
  })

function attributesOf({ db }: Seeding, company_id: number, [name, values]: NonNullable<Entry['attributes']>) {
  const { id, fields } = attributeGroups(db).find({ company_id, name })!
  const filled = fields.filter(field => field.name in values)
  return { attribute_id: id, attribute_values: filled.map(field => valueIn(field, values[field.name]!)) }
}

function skuOf(product: Product, [label, yuan, more]: Variant, sort: number, weight: number): Sku {
  const values = [label].flat()
  const sku_data = product.sku_unit_data.map(({ name }, place) => ({ name, value: values[place]! }))
  const wholeYuan = (factor: number) => toCents(Math.round(yuan * factor))
  return {
    ...blankSku,
    id: skuId(product.id, sort),
    company_id: product.company_id,
    goods_id: product.id,
    name: sku_data.map(({ name, value }) => `${name}:${value}`).join(';') || values[0]!,
    sku_data,
    number: `6930${skuId(product.id, sort)}`,
    cost_price: wholeYuan(0.7),
    dealer_price: toCents(yuan),
    old_dealer_price: wholeYuan(0.92),
    sales_price: wholeYuan(1.5),
    market_price: wholeYuan(1.8),
    weight,
    sort,
    retired: false,
    updated_at: product.updated_at,
    ...more,
  }
}

/** Adds a company's products, on the shelf unless they say otherwise. The first is the newest. */
export function addProducts(seeding: Seeding, company_id: number, entries: Entry[]): void {
  const { db, now } = seeding
  for (const [place, entry] of entries.entries()) {
    const { className, unit, picture, variants, groups, attributes, story, kilograms = 0, ...fields } = entry
    const age = 3 + place * 6
    const isFloor = picture[0] === 'boards'
    const pictures: Picture[] = isFloor ? [picture, ['floor', picture[1]], ['room', picture[1]]] : [picture]
    const product = products(db).insert({
      ...blankProduct,
      company_id,
      sales_status: YES,
      delivery_time: isFloor ? 7 : 3,
      goods_type_id: categories(db).find({ company_id, name: className })!.id,
      goods_unit_id: unitNamed(db, company_id, unit).id,
      photo_paths: pictures.map(([motif, variant]) => seeding.picture(motif, variant)),
      specs: groups ? 2 : 1,
      is_combination: groups ? YES : NO,
      sku_unit_data: (groups ?? []).map((name, column) => ({
        name,
        value: [...new Set(variants.map(([values]) => values[column]!))],
      })),
      ...(attributes && attributesOf(seeding, company_id, attributes)),
      ...(story && { content: richText(story) }),
      created_at: stamp(daysFrom(now, -age, '10:30')),
      updated_at: stamp(daysFrom(now, -1 - ((place * 17) % (age - 1)), '16:05')),
      ...fields,
    })
    for (const [sort, variant] of variants.entries())
      skus(db).insert(skuOf(product, variant, sort, kilograms))
  }
}

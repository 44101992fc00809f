/*
 * Lays out the form of each lead type once and uses that layout in both directions. On the way
 * out, fieldGroups fills the fields from a household; on the way in, householdFields reads what a
 * save sends and changedHousehold merges it with the stored household. Community and address live
 * on the household itself, the other answers under their field's key in `values`.
 */
import type { FieldGroup, FormField } from '../../src/store/records/fields'
import { FieldType, SystemTagType } from '../../src/utils/clue-codes'
import { own, type Call } from '../frame/api'
import * as read from '../frame/read'
import { ClueType, type Household } from './clues'
import { communities, communityName } from './communities'
import { isBrand, type Company } from './organisation'
import { regionField } from './region-choice'
import { chosenTag, tagName } from './system-tags'

// The fields that each type of leads has beside the fixed ones. Sweeps have those of consumers.

const MOST_PICTURES = 9

type Field = Required<Omit<FormField, 'value' | 'ext_val'>>

/**
 * `more` is spread last, so it overrides the zeros. `size` is what readerOf hands to read.text, so
 * a field read as text must name one; tags and pictures leave it at 0.
 */
const field = (key: string, name: string, field_type: number, more: Partial<Field> = {}): Field => ({
  key,
  name,
  field_type,
  select_type: 0,
  size: 0,
  ...more,
})

/**
 * Both layouts hold this same object, and its fields are told apart by identity: a copy of one in
 * another group would count as an answer. community_id must stay first, since changedHousehold
 * picks it by index 0.
 */
const place = {
  name: '位置信息',
  fields: [
    field('community_id', '小区/乡村', FieldType.community),
    field('address', '详细地址', FieldType.line, { size: 100 }),
  ],
}
const remark = field('remark', '备注', FieldType.longText, { size: 500 })

// The place stands first: the sweep form drops that group and shows its own.
const layouts: Record<number, { name: string; fields: Field[] }[]> = {
  [ClueType.business]: [
    place,
    {
      name: '项目信息',
      fields: [
        field('company_name', '单位名称', FieldType.line, { size: 30 }),
        field('project_area', '项目面积（㎡）', FieldType.number, { size: 8 }),
        field('expect_price', '核定预算', FieldType.namedChoice, { size: 20 }),
        field('site_pictures', '现场照片', FieldType.pictures),
        remark,
      ],
    },
  ],
  [ClueType.consumer]: [
    place,
    {
      name: '房屋信息',
      fields: [
        field('house_type', '房屋类型', FieldType.tag, { select_type: SystemTagType.houseType }),
        field('house_area', '面积（㎡）', FieldType.number, { size: 6 }),
        field('plan_pictures', '户型图', FieldType.pictures),
        field('site_pictures', '现场照片', FieldType.pictures),
      ],
    },
    {
      name: '装修需求',
      fields: [
        field('decor_style', '装修风格', FieldType.tag, { select_type: SystemTagType.decorStyle }),
        field('start_stage', '进场阶段', FieldType.tag, { select_type: SystemTagType.decorProgress }),
        field('brand_grade', '意向品牌', FieldType.line, { size: 20 }),
        remark,
      ],
    },
  ],
}

/** Only brands sell to businesses. */
export const clueTypesOf = (company: Company): number[] =>
  isBrand(company) ? [ClueType.business, ClueType.consumer] : [ClueType.consumer]

export const clueTypeField = read.oneOf(Object.values(ClueType)).required('请选择线索类型')

/**
 * The type must be a key of `layouts`; for another one the lookup gives undefined and this throws.
 */
export const fieldsOf = (type: number): Field[] => layouts[type]!.flatMap(({ fields }) => fields)

function shown(
  { key, field_type }: Field,
  household: Household,
  { db, link }: Call,
): Pick<FormField, 'value' | 'ext_val'> {
  const value = key === 'address' ? household.address : household.values[key] || ''
  switch (field_type) {
    case FieldType.community: {
      const code = household.community_id
      // The id goes out as `code`, the shape in which householdFields takes it back; 0 means no
      // community and is shown as an empty string.
      return { value: code ? { code, value: communityName(db, code) } : '', ext_val: '' }
    }
    case FieldType.pictures:
      // `value` keeps the stored paths, `ext_val` holds their links in the same order.
      return { value: value || [], ext_val: Array.isArray(value) ? value.map(link) : [] }
    case FieldType.tag:
      return { value, ext_val: tagName(db, Number(value)) }
    case FieldType.namedChoice:
      return { value, ext_val: String(value) }
    default:
      return { value, ext_val: '' }
  }
}

export const fieldGroups = (type: number, household: Household, call: Call): FieldGroup[] =>
  layouts[type]!.map(({ name, fields }) => ({
    name,
    group_fields: fields.map(field => ({ ...field, ...shown(field, household, call) })),
  }))

function readerOf({ name, field_type, size }: Field) {
  switch (field_type) {
    case FieldType.pictures:
      return read.storedPaths(MOST_PICTURES).called(name)
    case FieldType.tag:
      return read.id().or(0).called(name)
    default:
      return read.text(size).called(name)
  }
}

const isAnswered = (field: Field) => !place.fields.includes(field)

/**
 * Site pictures and the remark occur in both layouts, and the last entry with a key wins, so a key
 * must be read alike wherever it appears. This runs on loading: a ClueType without a layout would
 * throw at once.
 */
const answerFields = Object.fromEntries(
  Object.values(ClueType)
    .flatMap(fieldsOf)
    .filter(isAnswered)
    .map(field => [field.key, readerOf(field)]),
)

/** What a save takes of a household. */
export const householdFields = {
  name: read.text(20).called('姓名'),
  phone: read.mobile(),
  wechat: read.text(50).called('微信'),
  region_ids: regionField,
  address: read.text(100).called('详细地址'),
  ...read.ifSent({
    ...(answerFields as object),
    community_id: read
      .record({ code: read.id().or(0) })
      .called('小区')
      .or({ code: 0 }),
  }),
}

/** Which of its type's fields a household keeps when a save doesn't send them; the form sends the others. */
export const keepsUnsent = {
  // A lead saved without its remark loses it, while unsent site pictures stay.
  lead: ({ field_type }: Field) => field_type === FieldType.pictures,
  sweep: () => true,
}

/**
 * The household after a save. Values of another type's fields are dropped, and what is sent back unchanged isn't
 * checked again, since it may stem from the company that handed the lead over.
 */
export function changedHousehold(
  type: number,
  before: Household,
  input: read.Input<typeof householdFields>,
  isKept: (field: Field) => boolean,
  { db, company }: Call,
): Household {
  const { name, phone, wechat, address } = input
  // A sent code of 0 clears the community, since `??` falls through only on null and undefined.
  // With 12 stored and nothing sent, a sweep keeps 12 and a lead gets 0.
  const community_id = input.community_id?.code ?? (isKept(place.fields[0]!) ? before.community_id : 0)
  if (community_id && community_id !== before.community_id)
    own(communities(db), community_id, company, '小区不存在，请重新选择')

  const answers = input as object as Partial<Household['values']>
  const values: Household['values'] = {}
  for (const field of fieldsOf(type).filter(field => !place.fields.includes(field))) {
    // An answer that was sent empty beats the stored one. An empty string or 0 then leaves the key
    // out of `values`, while an empty picture list is truthy and is stored as [].
    const value = answers[field.key] ?? (isKept(field) ? before.values[field.key] : undefined)
    if (!value) continue
    if (field.field_type === FieldType.tag && value !== before.values[field.key])
      chosenTag(db, company.id, field.select_type, Number(value), `请重新选择${field.name}`)
    values[field.key] = value
  }
  const { province_id, city_id, area_id } = input.region_ids
  return { name, phone, wechat, province_id, city_id, area_id, community_id, address, values }
}

/*
 * Serves the attribute groups of products: reading, saving, switching and deleting them. A save
 * gives the sent fields their ids in withIds, puts the group through checkFields, and then has
 * updateProductValues rewrite the values that products hold. Those values refer to fields by id
 * alone, so the ids chosen in the first step decide which values survive the last. A group that
 * products still use can't be deleted.
 */
import type { ProductAttribute, ProductAttributeDetail } from '../../src/store/records/products'
import { refuse, type Api } from '../frame/api'
import type { Database } from '../frame/database'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { hasRepeats } from '../model/lists'
import {
  attributeGroups,
  AttributeType,
  valueAsType,
  valueIn,
  type AttributeField,
  type AttributeGroup,
} from '../model/product-attributes'
import { products, YES } from '../model/products'
import { yesOrNo } from './products/fields'
import { declareBatchCalls, settingNeeds } from './products/settings'

const title = '属性'

const optionFields = {
  name: read.text(50).called('选项').required('请输入选项名称'),
  sort: read.whole(0, 9999).or(0),
}

const sentFields = {
  name: read.text(50).called('属性值').required('请输入属性值名称'),
  attribute_type: read.oneOf(Object.values(AttributeType)).required('请选择属性类型'),
  status: yesOrNo.or(YES),
  attribute_options: read.list(read.record(optionFields)),
}

/**
 * Deleted products are left out, so they neither count as users of a group nor block its removal,
 * and their values aren't rewritten.
 */
const productsWith = (db: Database, { id, company_id }: AttributeGroup) =>
  products(db).list({ company_id, attribute_id: id, deleted: false })

/**
 * Products know their values by the field's id, which isn't sent: a field is the stored one of its name, or else the one
 * that it has taken the place of, renamed.
 */
function withIds(sent: read.Input<typeof sentFields>[], stored: AttributeField[]): AttributeField[] {
  const isSent = (candidate: AttributeField) => sent.some(({ name }) => name === candidate.name)
  // New ids go on from the highest stored one, so they can't meet the id of a field that this save
  // removes. The 0 covers a new group, where Math.max of nothing would be -Infinity.
  let lastId = Math.max(0, ...stored.map(({ id }) => id))
  return sent.map((field, place) => {
    const inPlace = stored[place]
    // Stored 产地 (1) and 厚度 (2), sent 原产地, 厚度, 色差: 原产地 stands where 产地 was, which isn't sent any
    // more, and takes id 1; 厚度 is found by name and keeps 2; 色差 has nothing in its place and gets
    // 3. A field that changes both name and type counts as new.
    const isRenamed = inPlace && !isSent(inPlace) && inPlace.attribute_type === field.attribute_type
    const before = stored.find(({ name }) => name === field.name) ?? (isRenamed ? inPlace : undefined)
    return { ...field, id: before?.id ?? ++lastId }
  })
}

function checkFields({ fields }: AttributeGroup): void {
  const hasSameNames = (named: { name: string }[]) => hasRepeats(named.map(({ name }) => name))
  if (!fields.length) throw refuse('请至少添加一个属性值')
  if (hasSameNames(fields)) throw refuse('属性值名称不能重复')
  for (const { name, attribute_type, attribute_options } of fields) {
    // Options matter to the two choice types alone; for other types whatever was sent as options
    // goes unchecked.
    if (attribute_type !== AttributeType.oneChoice && attribute_type !== AttributeType.severalChoices)
      continue
    if (!attribute_options.length) throw refuse(`请设置“${name}”的选项`)
    if (hasSameNames(attribute_options)) throw refuse(`“${name}”的选项不能重复`)
  }
}

/** Values follow their renamed fields, and go with those that were removed. */
function updateProductValues(db: Database, group: AttributeGroup): void {
  for (const product of productsWith(db, group)) {
    // Walking the group's fields, not the product's values, is what drops the values of removed
    // fields. A field without a value adds nothing.
    const attribute_values = group.fields.flatMap(field => {
      const kept = product.attribute_values.find(value => value.attribute_option_id === field.id)
      if (!kept) return []
      // A value is converted only when its field changed type. An undefined result means that it
      // doesn't fit the new type, and the save is refused instead of losing the value.
      const value = kept.attribute_type === field.attribute_type ? kept.value : valueAsType(field, kept.value)
      if (value !== undefined) return valueIn(field, value)
      throw refuse(
        `“${field.name}”不能改为这个类型：产品“${product.name}”的值“${[kept.value].flat().join()}”不适用`,
      )
    })
    products(db).update(product.id, { attribute_values })
  }
}

export default (api: Api): void => {
  simpleRecords(api, {
    rows: attributeGroups,
    title,
    needs: settingNeeds,
    calls: {
      list: '/manage/goods/attribute/getList',
      detail: '/manage/goods/attribute/detail',
      save: '/manage/goods/attribute/addOrUpdate',
    },
    show: (group, { db }): ProductAttribute & ProductAttributeDetail => ({
      id: group.id,
      name: group.name,
      status: group.status,
      attribute_count: group.fields.length,
      goods_count: productsWith(db, group).length,
      attribute_value_json: group.fields,
    }),
    unpaged: true,
    filters: { status: yesOrNo.optional() },
    // Without a status, enabled and disabled groups are both listed.
    isListed: (group, { status }) => !status || group.status === status,
    maxNameLength: 50,
    fields: { status: yesOrNo.or(YES) },
    extras: { attribute_values: read.list(read.record(sentFields), 50).called('属性值') },
    blank: () => ({ status: YES, fields: [] }),
    // group.fields still holds the stored fields here, which withIds needs for comparison; for a
    // new group it is the empty list from blank.
    derive: (group, { attribute_values }) => ({ fields: withIds(attribute_values, group.fields) }),
    check: checkFields,
    afterSave: (group, _, { db }) => updateProductValues(db, group),
  })

  declareBatchCalls(api, {
    calls: { remove: '/manage/goods/attribute/delete', turn: '/manage/goods/attribute/switch' },
    rows: attributeGroups,
    title,
    beforeRemove(group, { db }) {
      const users = productsWith(db, group)
      if (users.length) throw refuse(`有${users.length}个产品正在使用“${group.name}”，不能删除`)
    },
  })
}

/*
 * Handles the units that a company's products are counted in, on top of shared helpers for the
 * plain list, save, remove and switch calls. Only the detail and the move to another place have
 * handlers here. The place of a unit is its stored `sort`, which the list compares, a new unit
 * gets from nextUnitSort, and a move hands round among the units.
 */
import type { ProductUnit } from '../../src/store/records/products'
import { own, refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { addUsualUnits, nextUnitSort, units, unitsOf, type Unit } from '../model/product-units'
import { products, YES } from '../model/products'
import { supplies } from '../model/trade'
import { yesOrNo } from './products/fields'
import { declareBatchCalls, settingNeeds } from './products/settings'

const title = '单位'
const missing = '单位不存在或已删除'

const show = ({ id, name, status, sort }: Unit): ProductUnit => ({ id, name, status, sort })

const moveFields = { id: read.id(), target_sort: read.whole(1, 1_000_000) }

export default (api: Api): void => {
  api.onNewCompany(({ db, company }) => addUsualUnits(db, company.id))

  simpleRecords(api, {
    rows: units,
    title,
    needs: settingNeeds,
    calls: { list: '/manage/goods/unit/getList', save: '/manage/goods/unit/addOrUpdate' },
    show,
    unpaged: true,
    filters: { status: yesOrNo.optional() },
    isListed: (unit, { status }) => !status || unit.status === status,
    compare: (a, b) => a.sort - b.sort,
    maxNameLength: 20,
    fields: { status: yesOrNo.or(YES) },
    blank: ({ db, company }) => ({ status: YES, sort: nextUnitSort(db, company.id) }),
  })

  // Also for the unit of a product that another company offers.
  api.get('/manage/goods/unit/detail', settingNeeds.view, { id: read.id() }, ({ id }, { db, company }) => {
    const unit = units(db).get(id)
    if (!unit || (unit.company_id !== company.id && !supplies(db, unit.company_id, company)))
      throw refuse(missing)
    return show(unit)
  })

  declareBatchCalls(api, {
    calls: { remove: '/manage/goods/unit/delete', turn: '/manage/goods/unit/switch' },
    rows: units,
    title,
    // Looks only at products of the unit's own company that aren't deleted, so a deleted product
    // doesn't hold its unit back.
    beforeRemove({ id, company_id, name }, { db }) {
      const users = products(db).list({ company_id, goods_unit_id: id, deleted: false })
      if (users.length) throw refuse(`有${users.length}个产品正在使用“${name}”，不能删除`)
    },
  })

  // The unit takes the target's place, and those between them move on by one.
  api.post(
    '/manage/goods/unit/updateSort',
    settingNeeds.change,
    moveFields,
    ({ id, target_sort }, { db, company }) => {
      const moved = own(units(db), id, company, missing)
      const before = unitsOf(db, company.id)
      // `target_sort` is the stored `sort` of the target, not an index, so a value that no unit
      // has any more is refused.
      const target = before.findIndex(({ sort }) => sort === target_sort)
      if (target < 0) throw refuse('单位列表已变化，请刷新后再试')
      const after = before.filter(unit => unit.id !== id)
      // The index was taken with the moved unit still in the list. With sorts 1, 2, 5 for A, B, C,
      // moving A to 5 gives B, C, A, which then get 1, 2, 5.
      after.splice(target, 0, moved)
      for (const [place, unit] of after.entries()) units(db).update(unit.id, { sort: before[place]!.sort })
    },
  )
}

/*
 * Sets up what products refer to: units, two-level classes and groups of attribute fields, for the
 * brand and the supplier. The product seeds find all three by company and name, so renaming a
 * class, unit, group or field here means changing the entries that use it. Several records are
 * switched off or hidden on purpose, each by a different flag, to give lists and pickers such
 * cases to handle.
 */
import type { Seeding } from '../frame/api'
import { attributeGroups, AttributeType, type AttributeField } from '../model/product-attributes'
import { blankCategory, categories, type Category } from '../model/product-classes'
import { addUsualUnits, unitNamed, units } from '../model/product-units'
import { NO, YES } from '../model/products'
import { brand, supplier } from './organisation'

export const after = ['organisation']

function addUnits({ db }: Seeding): void {
  for (const [place, name] of ['箱', '片', '套'].entries())
    units(db).insert({ id: 61 + place, company_id: brand, name, status: YES, sort: place + 1 })
  // Must come before the next line, which looks up a unit that isn't among the three inserted
  // above.
  addUsualUnits(db, brand)
  units(db).update(unitNamed(db, brand, '托').id, { status: NO })
}

/** The store has no classes yet: it starts from a template. */
function addClasses({ db, picture }: Seeding): void {
  type Child = [name: string, photo_path: string, more?: Partial<Category>]
  const add = (company_id: number, id: number, name: string, children: Child[], more?: Partial<Category>) => {
    // Counted before the insert, so a company's first class gets 1, and the supplier starts again
    // at 1 after the brand's eight.
    const sort = categories(db).list({ company_id, parent_id: 0 }).length + 1
    categories(db).insert({ ...blankCategory, id, company_id, name, sort, ...more })
    for (const [place, [name, photo_path, more]] of children.entries()) {
      // Children are numbered straight after their parent: class 10 has 11 to 14. With parents ten
      // apart, a class has room for nine children before it runs into the next one.
      const child = { id: id + place + 1, parent_id: id, name, photo_path, sort: place + 1 }
      categories(db).insert({ ...blankCategory, company_id, ...child, ...more })
    }
  }
  add(brand, 10, '地板', [
    ['木地板', picture('boards', 0)],
    ['强化地板', picture('boards', 2)],
    ['石塑地板', picture('boards', 5)],
    ['竹地板', picture('boards', 3), { status: NO }],
  ])
  add(brand, 20, '五金', [])
  add(brand, 30, '涂料', [
    ['内墙涂料', picture('paint', 1)],
    ['木器涂料', picture('paint', 3)],
  ])
  add(brand, 40, '铺装配件', [
    ['踢脚线与扣条', picture('skirting', 1)],
    ['地垫与保护膜', picture('roll', 2), { is_show: NO }],
  ])
  add(brand, 50, '整屋套餐', [])
  // From here on each class differs from the defaults by one flag: is_show, is_show_b and status
  // are separate switches.
  add(brand, 60, '门店物料', [], { is_show: NO })
  add(brand, 70, '上门服务', [], { is_show_b: NO })
  add(brand, 80, '往年停产系列', [], { status: NO })

  // Shares the name 地板 with a brand class, so a lookup by name needs the company as well.
  add(supplier, 110, '地板', [
    ['多层实木', picture('boards', 4)],
    ['工程地板', picture('boards', 2)],
  ])
  add(supplier, 120, '配件', [
    ['收边条', picture('skirting', 3)],
    ['防潮垫', picture('roll', 1)],
  ])
}

function addAttributeGroups({ db }: Seeding): void {
  const { text, oneChoice, severalChoices, number, date } = AttributeType
  type Field = [name: string, attribute_type: number, options?: string[]]
  // Field ids are positions counted from 1 and repeat in every group; they identify a field just
  // within its group. Options are sorted from 0.
  const fieldOf = ([name, attribute_type, options = []]: Field, place: number): AttributeField => ({
    id: place + 1,
    name,
    attribute_type,
    status: YES,
    attribute_options: options.map((name, sort) => ({ name, sort })),
  })
  const add = (company_id: number, name: string, fields: Field[], status = YES) =>
    attributeGroups(db).insert({ company_id, name, status, fields: fields.map(fieldOf) })

  // Shared by both companies' 板材 groups. The supplier's adds 环保等级 as a third field, so the two
  // groups can't be swapped.
  const board: Field[] = [
    ['材质', text],
    ['产地', text],
  ]
  add(brand, '板材', board)
  add(brand, '涂料参数', [
    ['执行标准', text],
    ['光泽', oneChoice, ['哑光', '丝光', '半光', '高光']],
    ['适用空间', severalChoices, ['客厅', '卧室', '儿童房', '厨卫', '阳台']],
    ['涂刷面积（㎡/L）', number],
    ['上市日期', date],
  ])
  add(brand, '五金参数', [
    ['主体材质', oneChoice, ['304不锈钢', '锌合金', '黄铜', '太空铝']],
    ['质保年限', number],
  ])
  // The one group that overrides the default status.
  add(brand, '出口包装（旧）', [['唛头', text]], NO)
  add(supplier, '板材', [...board, ['环保等级', oneChoice, ['ENF', 'E0', 'E1']]])
  add(brand, '工具参数', [
    ['宽度', text],
    ['手柄', text],
    ['刷毛', text],
  ])
}

export default (seeding: Seeding): void => {
  addUnits(seeding)
  addClasses(seeding)
  addAttributeGroups(seeding)
}

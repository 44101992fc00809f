/*
 * Serves the two-level tree of product classes: listing, saving, switching and deleting a
 * company's own, and copying ready-made ones from industry templates or suppliers. The level of a
 * class isn't stored but follows from its parent_id, where 0 means the first level, so the code
 * that saves or copies must keep parents at that level. Replies are built by show, and treeReply
 * hangs the children under their parents. Deleting reaches beyond the class itself, to its
 * children and to the products that stood in them.
 */
import type { ProductClass } from '../../src/store/records/products'
import { own, refuse, type Api, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import { matches } from '../frame/pages'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { links } from '../model/links'
import { everyIndustryClass, industryClasses } from '../model/product-class-templates'
import {
  blankCategory,
  categories,
  classTree,
  pruned,
  searched,
  withChildIds,
  type Branch,
  type Category,
} from '../model/product-classes'
import { offeredClasses } from '../model/product-offers'
import { NO, products, productsOf, YES } from '../model/products'
import { suppliersOf, supplies } from '../model/trade'
import { yesOrNo } from './products/fields'
import { declareBatchCalls, settingNeeds } from './products/settings'

const title = '分类'
const missing = '分类不存在或已删除'

const listFields = {
  name: read.text(100),
  status: yesOrNo.optional(),
  is_show: yesOrNo.optional(),
  is_show_b: yesOrNo.optional(),
}

// `company_id` is the id of the link to that company, as the list of links gives it.
const templateFields = { industry_id: read.id().optional(), company_id: read.id().optional() }

/**
 * The level is worked out here: a parent_id of 0 gives 1, any other gives 2.
 */
const show = (category: Category, { link }: Call): ProductClass => ({
  id: category.id,
  name: category.name,
  parent_id: category.parent_id,
  level: category.parent_id ? 2 : 1,
  status: category.status,
  is_show: category.is_show,
  is_show_b: category.is_show_b,
  sort: category.sort,
  photo_path: category.photo_path,
  photo_url: link(category.photo_path),
})

/**
 * The children are mapped without children of their own, which fits a tree of two levels.
 */
const treeReply = (tree: Branch[], node: (category: Category) => ProductClass): ProductClass[] =>
  tree.map(branch => ({ ...node(branch), children: branch.children.map(node) }))

/** A company sees its own classes, those of its suppliers, and those in which a product that it took still stands. */
const maySee = ({ db, company }: Call, { id, company_id }: Category) =>
  company_id === company.id ||
  supplies(db, company_id, company) ||
  products(db).find({ company_id: company.id, goods_type_id: id, deleted: false })

/** The company's class of that name under that parent, which is added when it lacks one. */
function copyOf(db: Database, company_id: number, parent_id: number, template: Category): Category {
  const { name, sort, photo_path } = template
  // Company, parent and name together identify a copy. A class already there is returned as it is,
  // with its own sort and picture, so quoting a template twice adds nothing.
  const place = { company_id, parent_id, name }
  return categories(db).find(place) ?? categories(db).insert({ ...blankCategory, ...place, sort, photo_path })
}

export default (api: Api): void => {
  api.get('/manage/goods/type/getList', settingNeeds.view, listFields, (input, call): ProductClass[] => {
    const { name, status, is_show, is_show_b } = input
    // A filter that wasn't sent lets everything through. Of the two statuses just YES is tested
    // here; NO is left to the search below, since pruning by it would also judge the enabled
    // parents.
    const shown = pruned(
      classTree(call.db, call.company.id),
      category =>
        (!is_show || category.is_show === is_show) &&
        (!is_show_b || category.is_show_b === is_show_b) &&
        (status !== YES || category.status === YES),
    )
    // A disabled class is listed under its parent, even if that one is enabled.
    const inStatus = status === NO ? searched(shown, category => category.status === NO) : shown
    // Read once for all classes. The count takes in the products that stand directly in a class,
    // so a parent's number leaves out those of its children.
    const catalogue = productsOf(call.db, call.company.id)
    return treeReply(
      searched(inStatus, category => matches(name, category.name)),
      category => ({
        ...show(category, call),
        goods_count: catalogue.filter(product => product.goods_type_id === category.id).length,
      }),
    )
  })

  api.get('/manage/goods/type/detail', settingNeeds.view, { id: read.id() }, ({ id }, call): ProductClass => {
    const category = categories(call.db).get(id)
    // A class that doesn't exist and one that the company may not see get the same answer.
    if (!category || !maySee(call, category)) throw refuse(missing)
    return show(category, call)
  })

  simpleRecords(api, {
    rows: categories,
    title,
    needs: settingNeeds,
    calls: { save: '/manage/goods/type/addOrUpdate' },
    show,
    fields: {
      status: yesOrNo.or(YES),
      is_show: yesOrNo.or(NO),
      is_show_b: yesOrNo.or(NO),
      sort: read.whole(0, 999_999).called('排序序号').required('请添加排序序号'),
      photo_path: read.storedPath(),
    },
    extras: { level: read.oneOf([1, 2]).or(1), parent_id: read.id().optional() },
    blank: () => blankCategory,
    // category.parent_id is still the stored one here, so for a saved class the level that was
    // sent is ignored: class 20 of the first level, sent with level 2 and parent 10, stays at
    // level 1. A class of the second level may still move to another parent.
    derive(category, { level, parent_id }, { db, company }) {
      // A stored class keeps its level. The form of a new one still holds the parent and picture of the other level.
      const isFirstLevel = category.id ? !category.parent_id : level === 1
      if (isFirstLevel) return { parent_id: 0, photo_path: '' }
      // The parent has to be the company's own and have no parent itself, or a third level would
      // arise. A second-level class sent without a parent is refused here too.
      if (!categories(db).find({ id: parent_id, company_id: company.id, parent_id: 0 }))
        throw refuse('请选择一级分类')
      return { parent_id }
    },
    // Names need to differ among siblings only; the same name may stand once at the first level
    // and again under a parent.
    mustDiffer: (category, other) => category.parent_id === other.parent_id,
  })

  api.post(
    '/manage/goods/type/switch',
    settingNeeds.change,
    { id: read.id(), status: yesOrNo },
    ({ id, status }, call) => {
      categories(call.db).update(own(categories(call.db), id, call.company, missing).id, { status })
    },
  )

  declareBatchCalls(api, {
    calls: { remove: '/manage/goods/type/delete' },
    rows: categories,
    title,
    // The ids include the class itself, which is skipped below because the batch call removes it
    // afterwards. Products are set to 0, no class, so that none points at a removed one; the list
    // isn't narrowed by company, so products of others that stand in the class are reset as well.
    beforeRemove(category, { db }) {
      for (const id of withChildIds(db, category.id)) {
        for (const product of products(db).list({ goods_type_id: id }))
          products(db).update(product.id, { goods_type_id: 0 })
        if (id !== category.id) categories(db).remove(id)
      }
    },
  })

  api.get(
    '/manage/goods/type/getSelectionList',
    settingNeeds.change,
    templateFields,
    (input, call): ProductClass[] => {
      const { db, company } = call
      const node = (category: Category) => show(category, call)
      if (!input.company_id) return treeReply(industryClasses(input.industry_id ?? 0), node)
      // The id sent is that of a link, so it is looked up together with this company as the one
      // authorized, and while in force. The classes then come from link.company_id, the company on
      // the other side.
      const link = links(db).find({ id: input.company_id, authorize_company_id: company.id, in_force: true })
      if (!link) throw refuse('对方企业未授权，或授权已解除')
      return treeReply(offeredClasses(db, link.company_id), node)
    },
  )

  api.post(
    '/manage/goods/type/addQuote',
    settingNeeds.change,
    { ids: read.ids().required('请选择分类') },
    ({ ids }, call) => {
      const { db, company } = call
      const templates = [
        ...everyIndustryClass(),
        ...suppliersOf(db, company).flatMap(({ id }) => offeredClasses(db, id)),
      ]
      for (const id of ids) {
        // Only the tops of the trees are searched, so the id of a second-level class is refused as
        // missing. A first-level class brings all its children along.
        const template = templates.find(branch => branch.id === id)
        if (!template) throw refuse(missing)
        // The parent comes first, because its id, whether found or newly added, is the place of
        // the children.
        const parent = copyOf(db, company.id, 0, template)
        for (const child of template.children) copyOf(db, company.id, parent.id, child)
      }
    },
  )
}

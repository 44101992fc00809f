/*
 * Answers the calls for a company's product catalogue: listing, counting, showing, saving,
 * shelving, switching and deleting, and the sales tags. Requests are read by the field maps before
 * a handler runs, and adding and updating are passed on to `products/save`. Changes go through
 * ownProduct, which ties an id to the caller's company, while the detail also shows what suppliers
 * offer. A deleted product stays stored with a mark, so lookups have to ask for `deleted: false`.
 */
import type { Named } from '../../src/store/records/common'
import type { ProductDetail, ProductRecord } from '../../src/store/records/products'
import { refuse, type Api } from '../frame/api'
import { direction, mapPage, matches, paged, paging, sorted, type Orders } from '../frame/pages'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { withChildIds } from '../model/product-classes'
import { asOfferedProduct, offeredProduct, shownSkus } from '../model/product-offers'
import { productDetail, productRow } from '../model/product-replies'
import {
  checkShelf,
  clearShelf,
  NO,
  ownProduct,
  products,
  productsOf,
  skus,
  skusOf,
  stockOf,
  YES,
  type Product,
} from '../model/products'
import { price, saveFields, yesOrNo } from './products/fields'
import { addProduct, updateProduct } from './products/save'

const orders = {
  created_at: product => product.created_at,
  updated_at: product => product.updated_at,
} satisfies Orders<Product>

/**
 * `entryOf` swaps the sent key for its value in the map. So `sort_field` reaches the handler as a
 * function and `terminal` as the name of a product field.
 */
const listFields = {
  ...paging,
  name: read.text(100),
  goods_type_id: read.id().optional(),
  terminal: read.entryOf({ 1: 'terminal_c', 2: 'terminal_b' } as const).optional(),
  sort_field: read.entryOf(orders).or(orders.created_at),
  order_by: direction,
  status: yesOrNo.optional(),
  sales_status: yesOrNo.optional(),
  is_sales: yesOrNo.optional(),
  source_type: read.oneOf([1, 2]).optional(),
  create_type: read.oneOf([1, 2, 3]).optional(),
  sales_type: read.oneOf([1, 2, 3]).optional(),
}

const shelfFields = {
  id: read.id(),
  status: yesOrNo,
  goods_item: read.list(
    read.record({
      goods_sku_id: read.id(),
      dealer_price: price('采购价'),
      old_dealer_price: price('专享价'),
    }),
    1000,
  ),
}

const chosenIds = read.ids().required('请选择产品')

/** The cards have a badge for each of these ids. */
const salesTags: Named[] = [
  { id: 1, name: '新品' },
  { id: 2, name: '推荐' },
  { id: 3, name: '热卖' },
]

export default (api: Api): void => {
  api.get(
    '/manage/goods/index/getList',
    'product_use',
    listFields,
    (input, call): { data: ProductRecord[]; to: number } => {
      const { db, company } = call
      // What is left in `codes` is compared with product fields of the same name. A new filter
      // that isn't such a field has to be taken out here as well.
      const { page, size, name, goods_type_id, terminal, sort_field, order_by, ...codes } = input
      // A class also finds the products of its child classes. Without a class this stays undefined
      // and nothing is filtered by it.
      const classIds = goods_type_id && withChildIds(db, goods_type_id)
      const found = products(db).list(
        { ...codes, company_id: company.id, deleted: false },
        product =>
          matches(name, product.name, product.number) &&
          (!classIds || classIds.includes(product.goods_type_id)) &&
          (!terminal || product[terminal] === YES),
      )
      const { list } = mapPage(paged(sorted(found, sort_field, order_by), input), product =>
        productRow(call, product, shownSkus(call, product)),
      )
      // `to` is the position of the page's last row.
      return { data: list, to: list.length && (page - 1) * size + list.length }
    },
  )

  api.get('/manage/goods/index/getGoodsSta', 'product_use', {}, (_, { db, company }) => {
    const all = productsOf(db, company.id)
    return { shelf_count: all.filter(product => product.sales_status === YES).length, all_count: all.length }
  })

  api.get(
    '/manage/goods/index/detail',
    ['product_use', 'purchase_use'],
    { id: read.id() },
    ({ id }, call): ProductDetail => {
      const { db, company, may } = call
      const product = products(db).find({ id, company_id: company.id, deleted: false })
      // The right to purchase is enough to enter this call, but only for products of suppliers, so
      // the company's own ones need a second check.
      if (product && !may('product_use')) throw refuse('您没有权限查看本企业的产品')
      if (product) return productDetail(call, product, shownSkus(call, product))
      // An id that isn't among the company's own products is looked up as an offer, which is
      // refused when the product is off the shelf or the link is dissolved.
      const offer = offeredProduct(db, id, company)
      return productDetail(call, asOfferedProduct(offer), shownSkus(call, offer))
    },
  )

  api.post(
    '/manage/goods/index/getGoodsList',
    'product_use',
    { ids: chosenIds },
    ({ ids }, { db, company }) =>
      ids.map(id => ({ id, stock: stockOf(skusOf(db, ownProduct(db, id, company))) })),
  )

  api.post('/manage/goods/index/addOrUpdate', 'product_use', saveFields, (input, call) =>
    input.action === 'add' ? addProduct(call, input) : updateProduct(call, input),
  )

  api.post('/manage/goods/index/updateStatus', 'product_use', shelfFields, (input, { db, now, company }) => {
    const product = ownProduct(db, input.id, company)
    if (product.is_sales === NO) throw refuse('非销售产品不可上下架')
    if (input.status === YES && product.status === NO) throw refuse('该产品已停用，不能上架')
    const updated_at = stamp(now)
    // Runs over the stored SKUs, so each of them must be in the request, also when the product
    // leaves the shelf. Extra items are ignored. Both prices are overwritten, and one that wasn't
    // sent becomes 0.
    for (const { id } of skusOf(db, product)) {
      const sent = input.goods_item.find(({ goods_sku_id }) => goods_sku_id === id)
      if (!sent) throw refuse('产品规格已变更，请刷新后再试')
      const { dealer_price, old_dealer_price } = sent
      skus(db).update(id, { dealer_price, old_dealer_price, updated_at })
    }
    // The SKUs are read once more, so that the check judges the prices just stored and not the old
    // ones.
    if (input.status === YES) checkShelf(db, product, skusOf(db, product))
    products(db).update(product.id, { sales_status: input.status, updated_at })
  })

  api.post(
    '/manage/goods/index/switch',
    'product_use',
    { ids: chosenIds, status: yesOrNo },
    (input, call) => {
      const { db, now, company } = call
      for (const id of input.ids)
        products(db).update(ownProduct(db, id, company).id, { status: input.status, updated_at: stamp(now) })
    },
  )

  api.post('/manage/goods/index/delete', 'product_use', { id: read.id() }, ({ id }, call) => {
    const { db, now, company } = call
    // ownProduct also refuses a product of another company, which is why the update below can use
    // the bare id.
    if (stockOf(skusOf(db, ownProduct(db, id, company)))) throw refuse('商品库存不为0不能删除')
    products(db).update(id, { deleted: true, updated_at: stamp(now) })
    // Has to come after the mark: it gets no id and can only go by what is stored. It takes
    // combinations with the deleted product off the shelf.
    clearShelf(call)
  })

  api.get('/manage/goods/tag/getList', 'product_use', { name: read.text(100) }, ({ name }): Named[] =>
    salesTags.filter(tag => matches(name, tag.name)),
  )
}

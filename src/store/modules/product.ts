/*
 * Keeps the members of a combination product while it is being made, and lists the requests for
 * products, their classes, units and attributes. A member is known by its product id together with
 * its SKU id. Goods come in through newCartList as single entries, modifyProduct gives each its
 * SKU and price, and duplicateRemoval then joins the equal ones; addProductsList fills the same
 * list from a saved combination. The mutations work on this shared state, while the actions just
 * send and leave the replies to their callers.
 */
import { reactive } from 'vue'
import { entry, get, post, type Payload } from '../call'
import type { Named } from '../records/common'
import type {
  CombinationRow,
  GoodsClass,
  MemberProduct,
  NewCount,
  OfferedProduct,
  ProductAttribute,
  ProductAttributeDetail,
  ProductAttributeSave,
  ProductCartEntry,
  ProductClass,
  ProductClassSave,
  ProductDetail,
  ProductRecord,
  ProductSave,
  ProductShelf,
  ProductSupplier,
  ProductUnit,
  ProductUnitSave,
  RichContent,
  TakenProductSave,
} from '../records/products'

/**
 * Several mutations take a position in cartList. A position that was read before a merge or a
 * removal can stand for another member afterwards.
 */
const state = reactive({
  /** The members of the combination product that is being made. */
  cartList: [] as ProductCartEntry[],
  goBack: false,
  /** The description on its way between the product form and the text editor. */
  initialRichContent: {} as RichContent,
})

/**
 * Without a SKU the second part of the key is undefined, which equals just another undefined, so
 * such an entry does not match one that has a SKU.
 */
interface Member {
  id: number
  selectSkuId?: number
}

/**
 * Takes the key first and the entry second, so that the result can go straight into find and
 * filter. The comparison is strict: an id of 5 does not match '5'.
 */
const matches =
  ({ id, selectSkuId }: Member) =>
  (entry: ProductCartEntry) =>
    entry.addProducts.id === id && entry.selectSkuId === selectSkuId

const memberOf = (entry: ProductCartEntry): Member => ({
  id: entry.addProducts.id,
  selectSkuId: entry.selectSkuId,
})

/** A member costs what its SKU costs; the price of a product is that of its cheapest SKU. */
function pricedAsSku({ addProducts, selectSkuId }: ProductCartEntry): MemberProduct {
  // With no sku_list or an unknown id this is undefined, and the product keeps the price it
  // carries. A SKU price of 0 still counts, since ?? passes over null and undefined alone.
  const sku = addProducts.sku_list?.find(({ id }) => id === selectSkuId)
  return { ...addProducts, dealer_price: sku?.dealer_price ?? addProducts.dealer_price }
}

const mutations = {
  /** Several of one product come in as single ones, so that each can take its own SKU. They share their price. */
  newCartList(entry: ProductCartEntry) {
    // Made once before the loop, so the entries pushed below hold the same object. That is how
    // changePrice on one of them reaches the others.
    const addProducts = pricedAsSku(entry)
    // A number of 3 or '3' gives three entries; a missing number, 0 or text that is not numeric
    // gives one.
    for (let i = 0; i < (Number(entry.number) || 1); i++)
      state.cartList.push({ ...entry, addProducts, number: 1 })
  },
  addNumber({ id, params }: { id: number; params: { selectSkuId: number; number: number } }) {
    // Takes the first match and does nothing without one; it does not add a member.
    const known = state.cartList.find(matches({ id, selectSkuId: params.selectSkuId }))
    // Both sides are converted because a count may be a string: '2' and 1 have to give 3, not
    // '21'.
    if (known) known.number = Number(known.number) + Number(params.number)
  },
  modifyProduct({
    selectIndex,
    skuParams,
  }: {
    selectIndex: number
    skuParams: {
      imgUrl: string
      index: number
      skuId: number
      selectVal: string
      selectObj?: ProductCartEntry['selectSkuCObj']
    }
  }) {
    // A position outside the list gives undefined, and nothing changes.
    const entry = state.cartList[selectIndex]
    if (!entry) return
    entry.imgUrl = skuParams.imgUrl
    entry.selectIndex = skuParams.index
    entry.selectSkuId = skuParams.skuId
    entry.selectSkuValue = skuParams.selectVal
    entry.selectSkuCObj = skuParams.selectObj
    // Has to follow the new selectSkuId, from which the price is looked up. It also gives this
    // entry a product object of its own, so a later changePrice no longer reaches the entries that
    // came in with it.
    entry.addProducts = pricedAsSku(entry)
  },
  /** Puts those together again that ended on the same SKU. */
  duplicateRemoval() {
    // Keeps the order of first appearance. Single entries with the SKUs 21, 22, 21 of one product
    // become 21 with a count of 2, then 22 with a count of 1.
    const merged: ProductCartEntry[] = []
    for (const entry of state.cartList) {
      const known = merged.find(matches(memberOf(entry)))
      // The first entry stays with its picture and price and takes over the count; the later one
      // is dropped.
      if (known) known.number = Number(known.number) + Number(entry.number)
      else merged.push(entry)
    }
    state.cartList = merged
  },
  // Sets the count instead of adding to it, in all entries with this key. What else the argument
  // carries lands in member and is ignored by matches.
  changeNumber({ number, ...member }: NewCount) {
    for (const entry of state.cartList.filter(matches(member))) entry.number = number
  },
  /** Reads the members of a saved combination. */
  addProductsList(rows: CombinationRow[]) {
    // The members get no sku_list, so pricedAsSku would leave their price as it is. The photo may
    // be one address or a list: flat brings both into one form, and the first becomes imgUrl, or
    // '' when there is none.
    const members = rows.map(row => {
      const addProducts: MemberProduct = {
        name: row.goods_name,
        photo_url: row.photo_url,
        id: row.goods_quote_id,
        goods_unit: row.goods_unit,
        weight: row.weight,
      }
      // A payment of 0 or an empty one leaves dealer_price unset, and the status below is treated
      // alike.
      if (row.payment) addProducts.dealer_price = row.payment
      if (row.status) addProducts.status = row.status
      return {
        addProducts,
        imgUrl: [row.photo_url].flat()[0] ?? '',
        number: row.goods_count,
        selectSkuId: row.goods_sku_id,
        selectSkuValue: row.sku_name,
        checked: true,
      }
    })
    // Overwrites from the front: an empty list receives just the rows, while entries beyond the
    // number of rows stay.
    state.cartList.splice(0, members.length, ...members)
  },
  // Goes by position, so it reaches a single entry even where several share a key, unlike
  // changeNumber.
  changeMemberNumber({ index, number }: { index: number; number: number }) {
    const entry = state.cartList[index]
    if (entry) entry.number = number
  },
  changePrice({ index, price }: { index: number; price: number | string }) {
    const entry = state.cartList[index]
    // Writes into the product object, which entries from one newCartList call share until
    // modifyProduct replaces it.
    if (entry) entry.addProducts.dealer_price = price
  },
  inidata() {
    // A new array instead of emptying the old one, so whoever holds the old list keeps its members
    // and can hand them to restoreCartList.
    state.cartList = []
  },
  /** Brings back the members of a form over which another combination was edited. */
  restoreCartList(members: ProductCartEntry[]) {
    state.cartList = members
  },
  delAddProducts(index: number) {
    // splice counts a negative index from the end, so -1 would take out the last member. A
    // position past the end removes nothing.
    state.cartList.splice(index, 1)
  },
  setInitialRichContent(content: RichContent) {
    state.initialRichContent = content
  },
  initInitialRichContent() {
    state.initialRichContent = {}
  },
}

/**
 * Some names are close while their paths differ: delProduct sends one id to the goods path,
 * deleteProduct sends ids to the class path. Lists typed with undefined can arrive without data,
 * so a caller has to allow for that.
 */
const actions = {
  getProductSupplier: get<Named[] | undefined>('/manage/supplier/index/getList').send('name', 'type'),
  getProductSupplierList: get<ProductSupplier[] | undefined>('/manage/goods/index/getSupplierList').send(
    'name',
  ),
  getProductBrandClassList: get<GoodsClass[] | undefined>('/manage/goods/type/getBrandList').send(
    'name',
    'company_id',
  ),
  getSupplierProductList: get<{ data?: OfferedProduct[] }>('/manage/goods/index/getSelectionList').sendAs(
    (query: Payload<'company_id' | 'name' | 'goods_type_id' | 'sales_type' | 'page' | 'size'> = {}) => query,
  ),
  getSupplierProductDetail: get<ProductDetail>('/manage/goods/index/detail').send('id'),
  addOrUpdateProduct: entry('/manage/goods/index/addOrUpdate', '产品列表（含已下架）').sendAs(
    (product: ProductSave | TakenProductSave) => product,
  ),
  getProductList: get<{ data?: ProductRecord[]; to: number }>('/manage/goods/index/getList').sendAs(
    (
      query: Payload<
        | 'name'
        | 'status'
        | 'terminal'
        | 'source_type'
        | 'create_type'
        | 'is_sales'
        | 'sales_type'
        | 'sales_status'
        | 'goods_type_id'
        | 'sort_field'
        | 'order_by'
        | 'page'
        | 'size'
      > = {},
    ) => query,
  ),
  getProductStatistics: get<{ shelf_count: number; all_count: number }>(
    '/manage/goods/index/getGoodsSta',
  ).send(),
  /** Puts a product on the shelf (`status` 1) with the prices of its SKUs, or takes it off (2). */
  changeSalesStatus: post('/manage/goods/index/updateStatus').sendAs((shelf: ProductShelf) => shelf),
  changeProductStatus: post('/manage/goods/index/switch').send('ids', 'status'),
  delProduct: post('/manage/goods/index/delete').send('id'),

  // Classes, whatever the names say.
  getProductSelectionList: get<ProductClass[] | undefined>('/manage/goods/type/getSelectionList').send(
    'company_id',
    'industry_id',
  ),
  addProductQuote: entry('/manage/goods/type/addQuote', '产品分类', { defaults: { ids: [] } }).send('ids'),
  getProductClassList: get<ProductClass[] | undefined>('/manage/goods/type/getList').send(
    'name',
    'is_show',
    'is_show_b',
    'status',
  ),
  getProductDetail: get<ProductClass>('/manage/goods/type/detail').send('id'),
  addOrUpdateProductClass: entry('/manage/goods/type/addOrUpdate', '产品分类').sendAs(
    (productClass: ProductClassSave) => productClass,
  ),
  switchProductStatus: post('/manage/goods/type/switch').send('id', 'status'),
  deleteProduct: post('/manage/goods/type/delete', { defaults: { ids: [] } }).send('ids'),

  getProductunitList: get<ProductUnit[] | undefined>('/manage/goods/unit/getList').send('name', 'status'),
  switchUnit: post('/manage/goods/unit/switch', { defaults: { ids: [] } }).send('status', 'ids'),
  getUnitDetail: get<ProductUnit>('/manage/goods/unit/detail').send('id'),
  deleteProductUnit: post('/manage/goods/unit/delete').send('ids'),
  addOrUpdateProductUnit: entry('/manage/goods/unit/addOrUpdate', '单位管理').sendAs(
    (unit: ProductUnitSave) => unit,
  ),
  /** Moves a unit to the top, or behind the one that has `target_sort`. */
  updateSortUnit: post('/manage/goods/unit/updateSort').sendAs(
    (move: { id: number; action: 'prependChild' | 'moveAfter'; node_sort: number; target_sort: number }) =>
      move,
  ),

  getProductAttributeList: get<ProductAttribute[] | undefined>('/manage/goods/attribute/getList').send(
    'name',
    'status',
  ),
  getAttributeDetail: get<ProductAttributeDetail>('/manage/goods/attribute/detail').send('id'),
  addOrUpdateproductAttribute: entry('/manage/goods/attribute/addOrUpdate', '自定义属性').sendAs(
    (group: ProductAttributeSave) => group,
  ),
  switchProductAttribute: post('/manage/goods/attribute/switch').send('ids', 'status'),
  deleteAttribute: post('/manage/goods/attribute/delete').send('ids'),
  /** Products with their stock. */
  getGoodsList: post<{ stock: number }[] | undefined>('/manage/goods/index/getGoodsList', {
    acts: false,
  }).send('ids'),
  getCombinationList: get('/manage/goods/index/getCombinationList').send('id'),
  getManageGoodsTagGetList: get<Named[] | undefined>('/manage/goods/tag/getList').send('name', 'status'),
}

export default { state, mutations, actions }

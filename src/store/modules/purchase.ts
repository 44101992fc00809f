/*
 * Holds the state around purchasing: the order that is bought again, the address waiting for an
 * order, and what the user's rights allow to be shown. The order is the single source for its
 * lines; buyAgainSkuId is computed from it, and its positions are what changeNumber and
 * delAgainOrderPro take. An order enters through setBuyAgainOrderDetail, which keys its lines by
 * SKU, and addOrder relies on that key to merge further goods. The actions cover cart, orders,
 * addresses and settings and do not touch this state.
 */
import { computed, reactive } from 'vue'
import { settings } from '@/settings'
import { entry, get, post } from '../call'
import type { Named } from '../records/common'
import type { GoodsClass, NewCount, ProductRecord } from '../records/products'
import type {
  BuyAgainOrder,
  DecidedOrder,
  Delivery,
  HandedAddress,
  OrderCounts,
  OrderDeposit,
  OrderedSku,
  OrderFromCart,
  OrderGoods,
  OrderRight,
  PurchasableProduct,
  PurchaseAddress,
  PurchaseOrder,
  PurchaseSetting,
  SavedAddress,
  SavedSetting,
  Shipment,
  ShippedLines,
  ShipList,
  SupplierCart,
  SupplierCheckout,
} from '../records/purchase'
import type { Right } from '../records/rights'
import login from './login'
import my from './my'

/** Where a line stands in the order that is bought again. */
interface LinePlace {
  /**
   * Position of the goods in goods_items, passed on as index to the mutations.
   */
  index: number
  /**
   * Position of the line within the sku_list of those goods, passed on as indexSub. Both positions
   * hold until goods or lines are removed.
   */
  index1: number
  id: number
  goodCount: number
}

type WaitingAddress = HandedAddress & { pageId?: number }

/**
 * The computed members are unwrapped by reactive, so they are read without .value. They run on
 * first read, not here, which lets them use orderedGoods and priceRights although these are
 * declared further down. Two goods with one and two lines give the places (0, 0), (1, 0) and (1,
 * 1).
 */
const state = reactive({
  /** The address just picked or saved, until an order takes it, and the id of the page that it comes from. */
  temporaryAddress: {} as Partial<WaitingAddress>,
  buyAgainOrderDetail: {} as Partial<BuyAgainOrder>,
  buyAgainSkuId: computed((): LinePlace[] =>
    orderedGoods().flatMap(({ sku_list }, index) =>
      sku_list.map(({ id, goods_count }, index1) => ({ index, index1, id, goodCount: goods_count })),
    ),
  ),
  showPurchasePrice: computed((): boolean => {
    const { loginData } = login.state
    // Stays empty while nobody is signed in, and is undefined for a company type without an entry
    // in priceRights. Either way prices stay hidden.
    const right = loginData && priceRights[loginData.user.company.type]
    return !!(right && my.state.authList?.includes(right))
  }),
  showSettingAuth: computed((): boolean => !!my.state.authList?.includes('purchase_setting')),
  /** "123" is no right: no button shows before the rights are known. */
  orderBtnAuthList: ['123'] as (OrderRight | '123')[],
  /** The supplier whose goods are open. */
  proId: '' as number | '',
})

/**
 * The empty array is a fallback for reading and is not stored in the order, so a push reaches the
 * order only when goods_items exists.
 */
const orderedGoods = (): OrderGoods[] => state.buyAgainOrderDetail.goods_items ?? []

/** Goods that come from the product pages carry less than those of an order. */
function completeLines() {
  for (const { goods, sku_list } of orderedGoods()) {
    for (const line of sku_list) {
      // ??= fills null and undefined alone, so a name that is there stays, even an empty one.
      // Running this again over finished lines changes nothing.
      line.goods_name ??= goods.goods_name
      line.goods_number ??= line.name
      // ||= treats '' as missing too. The picture comes from the line, then from the goods, then
      // from the settings.
      line.photo_url ||= goods.photo_url || settings.productPicture
    }
  }
}

/** The right that shows prices, by the type of the user's company. */
const priceRights: Record<number, Right> = {
  1: 'supply_order_view_with_price',
  2: 'purchase_view_with_price',
}

const mutations = {
  setAdress(address: WaitingAddress) {
    state.temporaryAddress = address
  },
  // Called once an address is used up; otherwise the next order would find it still waiting.
  initAdress() {
    state.temporaryAddress = {}
  },
  setOrderBtnAuthList(rights: OrderRight[]) {
    state.orderBtnAuthList = rights
  },
  initBuyAgainOrderDetail() {
    state.buyAgainOrderDetail = {}
  },
  setBuyAgainOrderDetail(order: BuyAgainOrder) {
    state.buyAgainOrderDetail = order
    // Lines of an order carry an id of their own, for example 902 for SKU 21. Overwriting it with
    // goods_sku_id lets addOrder compare them with SKUs from the product pages. The lines must
    // have goods_sku_id, and the change also shows in the object that was passed in.
    for (const line of orderedGoods().flatMap(row => row.sku_list)) line.id = line.goods_sku_id!
  },
  // Leaves the ids alone: an order that was here before has its lines keyed by SKU already, and
  // lines appended by addOrder may have no goods_sku_id to read again.
  restoreBuyAgainOrderDetail(order: Partial<BuyAgainOrder>) {
    state.buyAgainOrderDetail = order
  },
  /** Raises the lines that the order has already, and appends the others. */
  addOrder({ goods, sku_list }: OrderGoods) {
    // A flat list of the live lines, so raising a count through it changes the order itself.
    const lines = orderedGoods().flatMap(row => row.sku_list)
    // The filter does two jobs: it raises the known lines on the way and keeps just the unknown
    // ones. With SKU 21 at 1, adding 4 makes it 5 and leaves it out of added.
    const added = sku_list.filter(sku => {
      const known = lines.find(line => line.id === sku.id)
      if (known) known.goods_count = Number(known.goods_count) + Number(sku.goods_count)
      return !known
    })
    // New lines go into an entry of their own at the end, even if the same goods stand further up,
    // so existing positions do not shift. The copies keep later changes of the caller's SKUs out
    // of the order.
    if (added.length) orderedGoods().push({ goods, sku_list: added.map(sku => ({ ...sku })) })
    // Follows the push, so that the appended lines are completed as well.
    completeLines()
  },
  // A call without positions falls back to -1, where an array has no element, and so changes
  // nothing. The count is set, not added.
  changeNumber({ number, index = -1, indexSub = -1 }: NewCount) {
    const line = orderedGoods()[index]?.sku_list[indexSub]
    if (line) line.goods_count = number
  },
  delAgainOrderPro({ index, indexSub }: { index: number; indexSub: number }) {
    const lines = orderedGoods()[index]?.sku_list
    if (!lines) return
    // The last line takes its goods along, so no goods stay behind with an empty sku_list. The
    // goods after them then move up by one, and indexSub plays no part in that case.
    if (lines.length > 1) lines.splice(indexSub, 1)
    else orderedGoods().splice(index, 1)
  },
  setProId(id: number) {
    state.proId = id
  },
  initProId() {
    state.proId = ''
  },
}

/**
 * One request that serves two action names below.
 */
const listBrands = get<Named[]>('/manage/goods/index/getBrandList').send()

/**
 * A name that begins with get may still write: getPurchaseIndexCancel and getPurchaseAddressDelete
 * are built with post. The builder tells, not the name. The three cart actions that change
 * something take a bare list and wrap it as goods_item, cart_item or ids. There are two ways to
 * order: getPurchaseIndexAddPayment sends SKUs with one remark, getPurchaseIndexAddCart sends cart
 * lines.
 */
const actions = {
  getProviderList: get('/manage/supplier/index/getPurchaseList').send(),
  getAllGoodsList: get<ProductRecord[]>('/manage/goods/index/getRecommendList').send('name', 'size'),
  getPurchaseList: get<{ data: PurchasableProduct[]; total: number }>(
    '/manage/goods/index/getPurchaseList',
  ).send(
    'supplierId>supplierId',
    'name',
    'goodsTypeId',
    'salesType',
    'sortType',
    'sortSaleType',
    'sortPriceType',
    'page',
    'size',
  ),
  getBrandList: listBrands,
  getManageGoodsTypeGetBrandList: get<GoodsClass[]>('/manage/goods/type/getBrandList').send(
    'name',
    'company_id',
  ),
  getManageGoodsIndexGetBrandList: listBrands,

  getPurchaseVehicle: get<SupplierCart[]>('/manage/purchase/cart/getList').send(),
  addPurchaseCart: entry('/manage/purchase/cart/add', '采购车', { books: true }).sendAs(
    (goods: OrderedSku[]) => ({ goods_item: goods }),
  ),
  updatePurchaseCart: post('/manage/purchase/cart/update').sendAs(
    (lines: { cart_id: number; goods_count: number }[]) => ({ cart_item: lines }),
  ),
  deletePurchaseCart: post('/manage/purchase/cart/delete').sendAs((ids: number[]) => ({ ids })),
  /** The chosen lines of the cart as an order to be placed. */
  getPurchaseCartGetOrderDetail: get<SupplierCheckout[]>('/manage/purchase/cart/getOrderDetail').send('ids'),
  getStatCartTotal: get<{ cart_count: number }>('/manage/purchase/cart/getStat').send(),

  getPurchaseIndexDetail: get<PurchaseOrder>('/manage/purchase/index/detail').send('id'),
  /** An order that still awaits the buyer's submission. */
  getPurchaseIndexPaymentDetail: get<PurchaseOrder>('/manage/purchase/index/paymentDetail').send('id'),
  getPurchaseIndexGetList: get<{ data: PurchaseOrder[]; total?: number }>(
    '/manage/purchase/index/getList',
  ).send('status', 'page', 'size'),
  getPurchaseIndexGetSupplyList: get<{ data: PurchaseOrder[]; total?: number }>(
    '/manage/purchase/index/getSupplyList',
  ).send('status', 'page', 'size', 'sort_type', 'order_sn', 'dealer_name', 'username'),
  getPurchaseIndexCancel: post<unknown, { id: number; reason: string }>('/manage/purchase/index/cancel').send(
    'id',
    'reason',
  ),
  getPurchaseIndexAddBrandConfirm: post<
    unknown,
    Required<DecidedOrder> & { order_item: { id: number; payment: number }[] }
  >('/manage/purchase/index/addBrandConfirm').send('id', 'status', 'reason', 'order_item'),
  getPurchaseIndexAddFinanceConfirm: post<unknown, Required<DecidedOrder>>(
    '/manage/purchase/index/addFinanceConfirm',
  ).send('id', 'status', 'reason'),
  getPurchaseIndexGetShipList: get<ShipList>('/manage/purchase/index/getShipList').send('id', 'ship_type'),
  /** Without a list while nothing is shipped. */
  getPurchaseIndexGetLogisticsList: get<{ logistics_list?: Shipment[] }>(
    '/manage/purchase/index/getLogisticsList',
  ).send('id'),
  getPurchaseIndexAddReceipt: post<unknown, { id: number; receipt_paths: string[] }>(
    '/manage/purchase/index/addReceipt',
  ).send('id', 'receipt_paths'),
  /** Places an order directly. */
  getPurchaseIndexAddPayment: entry<unknown, Delivery & { remark: string; goods_item: OrderedSku[] }>(
    '/manage/purchase/index/addPayment',
    '采购订单',
    { books: true },
  ).send(
    'consignee',
    'phone',
    'province_id',
    'city_id',
    'remark',
    'area_id',
    'address',
    'goods_item',
    'address_id',
    'is_promise',
  ),
  /** The buyer submits an order (`status` 1), or cancels it. */
  getPurchaseIndexAddConfirm: post<unknown, DecidedOrder>('/manage/purchase/index/addConfirm').send(
    'id',
    'status',
    'reason',
  ),
  /** Places orders from the cart. */
  getPurchaseIndexAddCart: entry<unknown, Delivery & { cart_item: OrderFromCart[] }>(
    '/manage/purchase/index/addCart',
    '采购订单',
    { books: true },
  ).send(
    'consignee',
    'phone',
    'province_id',
    'city_id',
    'area_id',
    'address',
    'cart_item',
    'address_id',
    'is_promise',
  ),
  getPurchaseIndexGetStat: get<OrderCounts>('/manage/purchase/index/getStat').send(),
  getPurchaseIndexGetDeposit: get<OrderDeposit>('/manage/purchase/index/getDeposit').send('id'),
  getPurchaseIndexAddSupplierShip: entry<unknown, ShippedLines>(
    '/manage/purchase/index/addSupplierShip',
    '已发货的件数',
  ).send('id', 'order_items'),
  getPurchaseIndexAddBrandShip: entry<
    unknown,
    ShippedLines & Pick<Shipment, 'name' | 'number' | 'phone' | 'remark'> & { photo_paths: string[] }
  >('/manage/purchase/index/addBrandShip', '订单的物流信息').send(
    'id',
    'remark',
    'name',
    'number',
    'photo_paths',
    'order_items',
    'phone',
  ),
  getPurchaseIndexUserPermission: get<OrderRight[]>('/manage/purchase/index/getUserPermission').send(),
  getPurchaseIndexAddPromiseAddress: post<unknown, { id: number; address_id: number }>(
    '/manage/purchase/index/addPromiseAddress',
  ).send('address_id', 'id'),

  getPurchaseAddressGetList: get<PurchaseAddress[]>('/manage/purchase/address/getList').send(),
  addOrUpdateAddress: entry('/manage/purchase/address/addOrUpdate', '收货地址').sendAs(
    (address: SavedAddress) => address,
  ),
  getPurchaseAddressDetail: get<PurchaseAddress>('/manage/purchase/address/detail').send('id'),
  getPurchaseAddressDelete: post('/manage/purchase/address/delete').send('id'),

  getPurchaseSettingGetList: get<PurchaseSetting[]>('/manage/purchase/setting/getList').send('business_type'),
  getPurchaseSettingUpdate: post<unknown, SavedSetting>('/manage/purchase/setting/update').send(
    'id',
    'type',
    'value',
  ),
}

export default { state, mutations, actions }

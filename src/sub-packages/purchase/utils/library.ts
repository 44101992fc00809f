/*
 * Drives a brand's product library: a paged product list, its classes, and the search and class
 * choice that narrow it. The list's query reads the search text and the class at the time of
 * asking, so a change takes effect with the next load or renewal. A second composable loads the
 * one product that was opened.
 */
import { ref, shallowRef } from 'vue'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { usePick } from '@/flows/pick'
import { useQuery } from '@/flows/query'
import { onEnter } from '@/platform/pages'
import { dispatch, state } from '@/store'
import type { Named } from '@/store/records/common'
import { noClass, purchaseClass, type OfferedClass } from './class-choice'

/** The products and classes of the brand that the page's query names, narrowed by a class or by a search. */
export function useLibrary() {
  const query = useQuery({ id: Number, supplierId: Number, curOperation: '' })
  const isShowBuy = query.curOperation !== 'buyAgainOrder'
  // When buying again, the brand comes as `supplierId`, otherwise as `id`; the store's `proId`
  // stands in if that is missing.
  const brandId = (isShowBuy ? query.id : query.supplierId) ?? state.purchase.proId

  const searchVal = ref('')
  const chosenClass = shallowRef(noClass())
  const products = usePagedList({
    query: () => ({ supplierId: brandId, name: searchVal.value, goodsTypeId: chosenClass.value.goodsTypeId }),
    ask: wanted => dispatch('getPurchaseList', wanted),
    rows: ({ data, total }) => ({ list: data, total }),
    size: 10,
    growBy: 8,
    tellsEnd: true,
    isShown: (): boolean => !!classes.data,
  })
  // The first entry, with the same empty id as `noClass`, stands for all classes. Without a brand
  // it is the whole list and nothing is asked.
  const classes = useLoad(async (ask): Promise<OfferedClass[]> => [
    { id: '', name: '全部', children: [] },
    ...((brandId && (await ask('getManageGoodsTypeGetBrandList', { company_id: brandId }))) || []),
  ])

  // Products load anew each time, but classes that are already there are kept.
  const load = () => Promise.all([products.load(), classes.data ?? classes.load()])

  function search(): void {
    // Cleared before loading, so that the search isn't confined to the class chosen earlier.
    chosenClass.value = noClass()
    void products.load()
  }

  const pick = usePick()
  let isPicking = false
  const renewWithinClass = () => void (chosenClass.value.goodOneName && products.renew())
  // While a class is being picked, entering the page must not renew the list with the old class;
  // `chooseClass` does it once the pick has ended.
  onEnter(() => void (isPicking || renewWithinClass()))

  async function chooseClass(): Promise<void> {
    isPicking = true
    const picked = await pick(purchaseClass, {
      url: '/sub-packages/purchase/pages/my-purchase/select-pro-type',
      data: { baseInfo: { categoryList: classes.data, ...chosenClass.value } },
    })
    isPicking = false
    if (picked) chosenClass.value = picked
    // Runs even when nothing was picked, since the renewal on entering was skipped meanwhile.
    renewWithinClass()
  }

  return { isShowBuy, products, classes, searchVal, chosenClass, load, search, chooseClass }
}

/** The product that was tapped in the library, with what the library has said of it. */
export function useOpenedProduct() {
  const { baseInfo } = useQuery({ baseInfo: {} as { id?: number; supplier?: Named[]; isShowBuy?: boolean } })
  const { id, supplier = [], isShowBuy = true } = baseInfo
  const product = useLoad(async ask => (id ? ask('getSupplierProductDetail', { id }) : undefined))
  return { product, supplier, isShowBuy }
}

import { nextTick, reactive } from 'vue'
import { useQuery } from '@/flows/query'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { commit, dispatch, state } from '@/store'
import type { Payload } from '@/store/call'
import { takeChanges } from '@/utils/changes'
import { jumpPage } from '@/utils/utils'
import { noteCatalogueChange } from './catalogue-changes'
import { forceTabOf } from './forced-tab'
import { blankDraft, type ProductDraft } from './product-draft'
import { firstFault, newSkuRow, skuPayload, skuRowOf, type SkuRow } from './sku-rows'

type OwnFields = Payload<'specs' | 'is_combination' | 'sku_unit_data' | 'goods_combination'>

/** What the first step edits; the second one saves it. */
const firstStepFields = [
  'name',
  'number',
  'goods_unit',
  'goods_unit_id',
  'goods_type',
  'goods_type_id',
  'delivery_time',
  'description',
  'photo_paths',
  'attribute',
  'content',
  'tag_id',
  'terminal_b',
  'terminal_c',
  'terminal_in',
  'source_type',
  'sales_status',
] as const

const kinds = {
  single: { create_type: 1, name: '单品' },
  combination: { create_type: 2, name: '组合产品' },
}

/** Takes over what the first step of a product's form has handed on, and saves it together with the SKUs. */
export function useSecondStep(kind: keyof typeof kinds) {
  const { baseInfo } = useQuery({ baseInfo: {} as Partial<ProductDraft> })
  const draft: ProductDraft = { ...blankDraft(), ...baseInfo, content: state.product.initialRichContent }
  commit('initInitialRichContent')
  const isEdit = draft.action === 'update'

  const form = reactive({
    purchase_type: draft.purchase_type ?? 1,
    purchase_num: String(draft.purchase_num ?? 1),
    sku_list: draft.sku_list?.length ? draft.sku_list.map(skuRowOf) : [newSkuRow()],
  })

  const skuList = () => form.sku_list.map(skuPayload)
  /** What the server held of the fields that this step edits. */
  const storedFields = isEdit ? { ...draft, sku_list: skuList() } : {}

  const page = usePage()
  const submit = useSubmit()

  const scrollTo = (row: SkuRow) =>
    page?.scroller?.querySelectorAll('.sku-card')[form.sku_list.indexOf(row)]?.scrollIntoView()

  /** A card is nearly as high as the screen: the new one would be out of sight. */
  async function addSku(fields?: Partial<SkuRow>): Promise<void> {
    const row = newSkuRow(fields)
    form.sku_list.push(row)
    await nextTick()
    scrollTo(row)
  }

  function passesChecks(): boolean {
    const isOnShelf = isEdit && draft.sales_status === 1
    const fault = firstFault(form.sku_list, { isCombination: kind === 'combination', isOnShelf })
    if (!fault) return true
    showToast(fault.message)
    scrollTo(fault.row)
    return false
  }

  const payload = (own: OwnFields) => ({
    id: draft.id,
    action: draft.action,
    create_type: draft.create_type ?? kinds[kind].create_type,
    ...Object.fromEntries(
      firstStepFields
        .filter(field => draft.changed.includes(field))
        .map(field => [field, field === 'content' ? JSON.stringify(draft.content) : draft[field]]),
    ),
    ...takeChanges(
      {
        purchase_type: form.purchase_type,
        purchase_num: Number(form.purchase_num),
        sku_list: skuList(),
        ...own,
      },
      storedFields,
    ),
  })

  const save = (own: OwnFields) =>
    submit.run(async () => {
      if (!passesChecks()) return false
      const reply = await dispatch('addOrUpdateProduct', payload(own), submit.entry)
      if (reply?.code !== 0) return false
      showToast(`成功${isEdit ? '编辑' : '添加'}${kinds[kind].name}`)
      noteCatalogueChange()
      forceTabOf(draft.sales_status)
      submit.leave(() => jumpPage('/sub-packages/product/pages/product/my-product'), 2000)
      return true
    })

  return {
    draft,
    /** After a reload the query is still there but the description isn't: a save would wipe it. */
    isHandedOver: !!baseInfo.action && (draft.content === '' || 'html' in draft.content),
    form,
    submit,
    addSku,
    save,
  }
}

export type SecondStep = ReturnType<typeof useSecondStep>

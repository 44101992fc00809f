import { nextTick, reactive } from 'vue'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { jumpPage } from '@/utils/utils'
import { blankProduct, type EditedProduct } from './edited-product'
import { forceTabOf } from './forced-tab'
import { nextStep, saveProduct, type SecondStepForm } from './open-product'
import { firstFault, newSkuRow, type SkuRow } from './sku-rows'

/** Takes over what the first step of a product's form has handed on, and saves it together with the SKUs. */
export function useSecondStep() {
  const open = nextStep.take()
  const draft = open?.record.form ?? blankProduct()
  const isEdit = !!draft.id
  const isCombination = draft.create_type === 2

  // Who goes back leaves the first step as it was, and finds this one again.
  const held = open?.secondStep ?? {
    form: reactive<SecondStepForm>({
      purchase_type: draft.purchase_type,
      purchase_num: draft.purchase_num,
      sku_list: draft.sku_list.map(row => ({ ...row })),
    }),
  }
  if (open) open.secondStep = held
  const { form } = held

  /** For what the page holds beside these. */
  const keep = <T extends object>(begin: () => T): T => (held.own ??= reactive(begin())) as T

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
    const fault = firstFault(form.sku_list, { isCombination, isOnShelf: isEdit && draft.sales_status === 1 })
    if (!fault) return true
    showToast(fault.message)
    scrollTo(fault.row)
    return false
  }

  const save = (own: Partial<EditedProduct>) =>
    submit.run(async () => {
      if (!open || !passesChecks()) return false
      Object.assign(draft, form, own)
      if (!(await saveProduct(open))) return false
      showToast(`成功${isEdit ? '编辑' : '添加'}${isCombination ? '组合产品' : '单品'}`)
      forceTabOf(draft.sales_status)
      submit.leave(() => jumpPage('/sub-packages/product/pages/product/my-product'), 2000)
      return true
    })

  return { draft, isEdit, isHandedOver: !!open, form, keep, submit, addSku, save }
}

export type SecondStep = ReturnType<typeof useSecondStep>

import { computed, watch } from 'vue'
import { useSourceChoice } from '@/components/source-rows/source-choice'
import { useRecord } from '@/flows/record'
import type { CustomerDetail } from '@/store/records/customers'
import { SystemTagType } from '@/utils/clue-codes'
import {
  blankCustomer,
  CUSTOMER_TYPE,
  sourceFields,
  useCustomerChecks,
  type CustomerForm,
} from './customer-form'
import { savedSource } from './saved-source'

/** The first row of the sheet of sources, which leaves the source as it is. */
const NO_CHOICE = { id: 0, name: '请选择' }

/** The form of a customer who exists already. */
export function useSavedCustomer(id: number | undefined) {
  const record = useRecord<CustomerForm>(blankCustomer, ask => ask('getClientDetail', { id }))
  const customer = computed(() => record.saved as CustomerDetail | undefined)
  const source = useSourceChoice(async ask => [
    NO_CHOICE,
    ...(await ask('getSourceList', { type: SystemTagType.source })),
  ])

  const saved = computed(() => customer.value && savedSource(customer.value, source.sources.data ?? []))
  // The sources are read again whenever their sheet opens, which must not undo a choice.
  watch(saved, found => found && !source.first && source.choose(found.first, found.second))
  const keepsSource = () =>
    source.first?.id === saved.value?.first.id && source.second?.id === saved.value?.second?.id

  const checks = useCustomerChecks({
    form: () => record.form,
    source,
    nameMessage: '请输入姓名!',
    keepsSource,
  })
  // Another source asks for its second level at once.
  checks.touch('secondSource')

  async function load(): Promise<void> {
    if (await record.load()) await source.sources.load()
  }

  function toSave() {
    const changes = record.changes(({ name, mobile, wechat, remark }) => ({
      name,
      mobile,
      wechat: wechat.trim(),
      remark,
    }))
    return { id, ...changes, type: CUSTOMER_TYPE, ...(!keepsSource() && sourceFields(source, 0)) }
  }

  const sourceText = computed(() => (saved.value ? saved.value.text : customer.value?.source_name) || '--')
  return { record, customer, source, sourceText, checks, load, toSave }
}

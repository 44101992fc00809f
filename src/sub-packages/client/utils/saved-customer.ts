import { computed, watch } from 'vue'
import { useSourceChoice } from '@/components/source-rows/source-choice'
import { askToTheEnd } from '@/flows/ask'
import { useRecord } from '@/flows/record'
import type { CustomerDetail, CustomerToSave } from '@/store/records/customers'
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
  const record = useRecord<CustomerForm & Partial<CustomerDetail>>(blankCustomer, ask =>
    ask('getClientDetail', { id }),
  )
  const customer = computed(() => record.saved as CustomerDetail | undefined)
  const source = useSourceChoice(async ask => [
    NO_CHOICE,
    ...((await ask('getSourceList', { type: SystemTagType.source })) ?? []),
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
    needsContact: () => !!(customer.value?.mobile || customer.value?.wechat),
  })
  // Another source asks for its second level at once.
  checks.touch('secondSource')

  async function load(): Promise<void> {
    if (await record.load()) await source.sources.load()
  }

  async function toSave(): Promise<CustomerToSave> {
    const newSource = keepsSource() ? undefined : sourceFields(source, 0)
    const form = await record.toSave()
    const { name, mobile, wechat, remark, source_type_id = 0, source_id = 0, source_name = '' } = form
    // The user has been told when they can't be read; then he is saved without the name of his source.
    const readSources = () => askToTheEnd('getSourceList', { type: SystemTagType.source })
    const sources = source.sources.data ?? (await readSources().catch(() => undefined))
    const source_type_name = sources?.find(({ id }) => id && id === source_type_id)?.name ?? ''
    return {
      id,
      name,
      mobile,
      wechat: wechat.trim(),
      remark,
      type: CUSTOMER_TYPE,
      // His tags have a sheet of their own.
      tag: [],
      ...(newSource ?? { source_type_id, source_type_name, source_id, source_name }),
    }
  }

  const sourceText = computed(() => (saved.value ? saved.value.text : customer.value?.source_name) || '--')
  return { record, customer, source, sourceText, checks, load, toSave }
}

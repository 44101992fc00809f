import { computed, reactive, ref } from 'vue'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { newEntry, type Entry } from '@/utils/entry'
import { toCents, typedAmount } from '@/utils/money'
import type { ApiReply } from '@/utils/request'
import { DepositChangeType } from '@/utils/wallet-codes'
import { isAddition, type FundChange } from './funds'

interface FundFormSource {
  /** The most that can be deducted, in cents. */
  limit: () => number
  /** Tells the user what is missing, if anything is. */
  isComplete: () => boolean
  send: (change: FundChange, entry: Entry) => Promise<ApiReply<unknown> | null | undefined>
  successText: (change: FundChange) => string
  /** What was entered has gone. */
  onReset: () => void
}

/** What the sheets for the credit line and the pre-deposit have in common: a direction, an amount, and one save. */
export function useFundForm(source: FundFormSource) {
  const isOpen = ref(false)
  const type = ref<FundChange['type']>(DepositChangeType.addition)
  const amounts = reactive({ [DepositChangeType.addition]: '', [DepositChangeType.deduction]: '' })
  const change = computed<FundChange>(() => ({ type: type.value, amount: amounts[type.value] }))
  /** The amount that was typed last was too much, and the limit stands in its place. */
  const wasCapped = ref(false)
  const submit = useSubmit()

  function open(): void {
    if (!submit.busy) {
      // What the server may have taken isn't offered a second time.
      if (submit.entry.mayBeSaved) reset()
      submit.entry = newEntry()
    }
    isOpen.value = true
  }
  const close = () => void (isOpen.value = false)

  function enter(text: string): void {
    const amount = typedAmount(text)
    wasCapped.value = !isAddition(change.value) && toCents(amount) > source.limit()
    amounts[type.value] = wasCapped.value ? String(source.limit() / 100) : amount
  }

  function choose(chosen: FundChange['type']): void {
    type.value = chosen
    amounts[DepositChangeType.addition] = ''
    wasCapped.value = false
  }

  function emptyAmounts(): void {
    amounts[DepositChangeType.addition] = amounts[DepositChangeType.deduction] = ''
    wasCapped.value = false
  }

  function reset(): void {
    type.value = DepositChangeType.addition
    emptyAmounts()
    source.onReset()
  }

  const save = () =>
    submit.run(async () => {
      wasCapped.value = false
      if (!source.isComplete()) return
      const submitted = change.value
      const reply = await source.send(submitted, submit.entry)
      if (!reply) return
      if (reply.code === 0) showToast(source.successText(submitted), 3000)
      close()
      reset()
    })

  return reactive({ isOpen, change, wasCapped, submit, open, close, enter, choose, emptyAmounts, save })
}
export type FundForm = ReturnType<typeof useFundForm>

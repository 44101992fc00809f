/*
 * Holds the state, checks and saving of the address form. The record starts from defaults or,
 * given an id, from the stored address, whose regions become a list of ids. Saving checks the
 * regions first, then the fields, sends the trimmed values, and after a reply with code 0 commits
 * them to the store and goes back.
 */
import { computed, ref } from 'vue'
import { regionIdsOf } from '@/components/address-picker/regions'
import { useChecks } from '@/flows/checks'
import { useRecord } from '@/flows/record'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'
import { commit, dispatch } from '@/store'
import { navigateBack } from '@/utils/navigation'
import { isAgreed, type EditedAddress } from './address'
import { consigneeFault, isRegionUnfinished, phoneFault } from './address-rules'

/** A new or stored address in its form. A save also hands it to the order page that lies below. */
export function useAddressForm({ id, isDefault }: Partial<EditedAddress>, successText: string) {
  const record = useRecord(
    () => ({
      consignee: '',
      phone: '',
      regionIds: [] as number[],
      address: '',
      is_default: isDefault || 2,
      is_promise: 2,
    }),
    id
      ? async ask => {
          const stored = await ask('getPurchaseAddressDetail', { id })
          return { ...stored, regionIds: regionIdsOf(stored) }
        }
      : undefined,
  )
  const isPlaceFixed = computed(() => isAgreed(record.saved))

  // The field being typed in, if any. Its check holds back the faults that further typing may
  // still cure, such as a phone of 5 digits.
  const typedIn = ref<'consignee' | 'phone'>()
  const checks = useChecks(
    {
      consignee: () => consigneeFault(record.form.consignee, typedIn.value === 'consignee'),
      phone: () => phoneFault(record.form.phone, typedIn.value === 'phone'),
      regionIds: () => !record.form.regionIds[0] && '请选择所在区域',
      address: () => !record.form.address.trim() && '请输入详细地址',
    },
    { toast: '请填写信息' },
  )

  // Goes along with the handed address, so that an order page can drop one saved on a page with a
  // lower id than its own.
  const pageId = usePage()?.id
  const submit = useSubmit()
  const save = () =>
    submit.run(async () => {
      // Typing is over once the user saves, so the length rules must count in full before the
      // checks run.
      typedIn.value = undefined
      // The brand may have agreed on a province alone, which the buyer can't complete.
      if (!isPlaceFixed.value && isRegionUnfinished(record.form.regionIds)) return showToast('请正确选择地址')
      // An empty region list gets this far, as it holds no 0 to be called unfinished; the
      // `regionIds` check stops it here.
      if (!checks.pass()) return false
      const { consignee, phone, regionIds, address, is_default, is_promise } = await record.toSave()
      // Levels that were not chosen are sent as 0: [3] becomes 3, 0, 0.
      const [province_id = 0, city_id = 0, area_id = 0] = regionIds
      const saved = {
        id: id ?? ('' as const),
        consignee: consignee.trim(),
        phone,
        province_id,
        city_id,
        area_id,
        address: address.trim(),
        is_default,
      }
      const reply = await dispatch('addOrUpdateAddress', saved, submit.entry)
      // A missing reply counts as a failure too: nothing is handed over and the form stays open.
      if (reply?.code !== 0) return false
      showToast(successText)
      commit('setAdress', { ...saved, is_promise, pageId })
      submit.leave(navigateBack, 500)
      return true
    })

  return { record, isPlaceFixed, typedIn, checks, submit, save }
}

/*
 * Holds the form of a partner, saves it and deletes it. With an id the stored record is read and
 * the save sends that id; without one the form starts blank. A save that succeeds ends in one of
 * three ways, tried in this order: the partner answers a waiting question, the user goes back, or
 * `createdId` is set.
 */
import { computed, ref } from 'vue'
import { useChecks } from '@/flows/checks'
import { partner, useAnswer } from '@/flows/pick'
import { useRecord } from '@/flows/record'
import { useSaveButton } from '@/flows/save-button'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import { navigateBack } from '@/utils/navigation'

const blankPartner = () => ({
  clue_partner_tag_id: 0,
  tag_name: '',
  name: '',
  position: '',
  user_name: '',
  wechat: '',
  phone: '',
  user_id: 0,
  import_name: '',
  remark: '',
})

/** The form of a new partner, or of the one with this id. */
export function usePartnerForm(id?: number) {
  const record = useRecord(blankPartner, id ? ask => ask('partnerDetail', { id }) : undefined)
  const form = computed(() => record.form)
  const checks = useChecks(
    {
      // The 0 of a blank form counts as no choice, and a name of spaces alone as no name.
      tag: () => !form.value.clue_partner_tag_id && '请选择合作类型',
      name: () => !form.value.name.trim() && '请填写公司名称',
    },
    { toast: '校验失败' },
  )
  const answer = useAnswer(partner)
  const createdId = ref<number>()

  const saveButton = useSaveButton(async submit => {
    if (!record.ready || !checks.pass()) return false
    const reply = await dispatch(
      'partnerAddOrUpdate',
      { ...(await record.toSave()), id: id ?? '' },
      submit.entry,
    )
    // No reply at all counts as a failure too, so nobody leaves the page on it.
    if (reply?.code !== 0) return false
    // This comes before the check of the id: a new partner that was asked for is handed over, and
    // `createdId` stays unset.
    if (answer.isAsked) submit.leave(() => answer.give(reply.data))
    else if (id) {
      showToast('编辑成功')
      submit.leave(navigateBack, 500)
    } else createdId.value = reply.data.id
    return true
  })

  const removal = useSubmit()
  const remove = () =>
    removal.run(async () => {
      if ((await dispatch('partnerDelete', { id }))?.code !== 0) return false
      // The partner's own page lies below, and has nothing left to show.
      removal.leave(() => navigateBack({ delta: 2 }))
      return true
    })

  return { record, form, checks, saveButton, createdId, remove }
}

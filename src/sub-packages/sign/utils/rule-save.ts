import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { navigateBack } from '@/utils/navigation'
import type { ApiReply } from '@/utils/request'

/** The button 确定 of a rule's editor. `send` answers nothing where it has decided not to send. */
export function useRuleSave(send: () => Promise<ApiReply | null | undefined | void>) {
  const submit = useSubmit()
  const save = () =>
    submit.run(async () => {
      const reply = await send()
      if (!reply || reply.code !== 0) return false
      showToast('更新成功')
      submit.leave(navigateBack, 1000)
      return true
    })
  return { submit, save }
}

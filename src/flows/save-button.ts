import { computed, ref } from 'vue'
import { onEnter } from '@/platform/pages'
import { useLastTap } from './last-tap'
import { useSubmit, type Submit } from './submit'

/** What the button needs that saves a form after the last of a series of taps. The work is that of `submit.run`. */
export function useSaveButton(save: (submit: Submit) => Promise<boolean>) {
  const submit = useSubmit()
  const isWaiting = ref(false)
  const saveAfterLastTap = useLastTap(() => {
    isWaiting.value = false
    return submit.run(() => save(submit))
  })
  // A tap comes to nothing when the user opens another page right after it.
  onEnter(() => void (isWaiting.value = false))

  function onClick(): void {
    isWaiting.value = true
    saveAfterLastTap()
  }
  return computed(() => ({ loading: isWaiting.value, disabled: submit.busy, onClick }))
}

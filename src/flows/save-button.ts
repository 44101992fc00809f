import { computed, ref } from 'vue'
import { useLastTap } from './last-tap'
import { useSubmit, type Submit } from './submit'

/**
 * For a form that can be saved in several ways: answers with what the button of each way needs. A tap saves also when
 * the user leaves the page before the wait is over.
 */
export function useSaveButtons<Way extends string>(save: (submit: Submit, way: Way) => Promise<boolean>) {
  const submit = useSubmit()
  const tapped = ref<Way>()
  const saveAfterLastTap = useLastTap((way: Way) => submit.run(() => save(submit, way)), 1000, {
    actsAfterLeaving: true,
  })

  return (way: Way) => ({
    loading: saveAfterLastTap.isWaiting && tapped.value === way,
    disabled: submit.busy,
    onClick(): void {
      tapped.value = way
      saveAfterLastTap(way)
    },
  })
}

/** What the button needs that saves a form after the last of a series of taps. The work is that of `submit.run`. */
export function useSaveButton(save: (submit: Submit) => Promise<boolean>) {
  const buttonFor = useSaveButtons(submit => save(submit))
  return computed(() => buttonFor('save'))
}

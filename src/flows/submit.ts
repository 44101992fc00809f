import { onScopeDispose, shallowReactive } from 'vue'
import { onEnter, usePage } from '@/platform/pages'
import { NetworkFailure } from '@/utils/request'

export interface Submit {
  /** Under way, or done and about to leave: the button takes no more taps. */
  busy: boolean
  /**
   * Runs from the tap to the way out. The work answers true when it succeeded: then the page stays locked until
   * it is left. Anything else unlocks it for another try.
   */
  run(work: () => Promise<boolean | void>): Promise<void>
  /** Leaves the page after some ms, unless the user has left it himself by then. */
  leave(way: () => void, after?: number): void
}

export function useSubmit(): Submit {
  const page = usePage()
  let gone = false
  let isRunning = false
  onScopeDispose(() => (gone = true))
  const submit: Submit = shallowReactive({
    busy: false,
    async run(work) {
      if (submit.busy) return
      submit.busy = isRunning = true
      let succeeded: boolean | void = false
      try {
        succeeded = await work()
      } catch (error) {
        // The user has been told of a network failure.
        if (!(error instanceof NetworkFailure)) throw error
      } finally {
        isRunning = false
        if (!succeeded) submit.busy = false
      }
    },
    leave(way, after = 0) {
      setTimeout(() => {
        if (!gone && (page?.onTop.value ?? true)) way()
      }, after)
    },
  })
  // A page that was left for another one and is shown again can be used again.
  onEnter(() => {
    if (!isRunning) submit.busy = false
  })
  return submit
}

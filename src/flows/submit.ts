import { shallowReactive } from 'vue'
import { emit } from '@/platform/events'
import { onEnter, useIsOnTop, usePage } from '@/platform/pages'
import { tell, type Page } from '@/platform/pages/page'
import { shellPages } from '@/platform/pages/shell'
import { cancelOpening } from '@/utils/navigation'
import { NetworkFailure } from '@/utils/request'
import { SAVED_LATE } from './saved-elsewhere'

export interface Submit {
  /** Under way, or done and about to leave: the button takes no more taps. */
  busy: boolean
  /** The reply to the last save was lost: the server may have taken it. */
  mayBeSaved: boolean
  /**
   * Runs from the tap to the way out. The work answers true when it succeeded: then the page stays locked until
   * it is left. Anything else unlocks it for another try.
   */
  run(work: () => Promise<boolean | void>): Promise<void>
  /**
   * Leaves the page after some ms, unless the user has left it himself by then. After a success, a page that lay
   * under another one at that time leaves as soon as he is back.
   */
  leave(way: () => void, after?: number): void
}

/** Who went back before his save was done sees a page that had loaded by then: it catches up. */
function refreshPageBelow(page: Page | undefined): void {
  const shown = shellPages.stack.at(-1)
  if (!page || !shown || shown.id >= page.id) return
  emit(SAVED_LATE)
  tell(shown, 'show', true)
}

export function useSubmit(): Submit {
  const page = usePage()
  const isOnTop = useIsOnTop()
  let isRunning = false
  let waysAhead = 0
  let missedWay: (() => void) | undefined
  const submit: Submit = shallowReactive({
    busy: false,
    mayBeSaved: false,
    async run(work) {
      if (submit.busy) return
      submit.busy = isRunning = true
      missedWay = undefined
      let succeeded: boolean | void = false
      try {
        succeeded = await work()
        if (succeeded) submit.mayBeSaved = false
      } catch (error) {
        // The user has been told of a network failure.
        if (!(error instanceof NetworkFailure)) throw error
        if (!error.lostWrite) return
        submit.mayBeSaved = true
        // It was sent after another page had come on top, or this one had been left.
        error.lostWrite.page = page?.id
      } finally {
        isRunning = false
        if (!succeeded) submit.busy = false
        refreshPageBelow(page)
      }
    },
    leave(way, after = 0) {
      waysAhead++
      setTimeout(() => {
        waysAhead--
        if (!isOnTop()) return void (missedWay = way)
        // A picker that was tapped a moment ago would keep the saved form from closing.
        if (submit.busy) cancelOpening()
        way()
      }, after)
    },
  })
  onEnter(() => {
    if (isRunning || waysAhead) return
    // Unlocked, a form that was saved under another page would be saved a second time.
    if (submit.busy && missedWay) submit.leave(missedWay)
    else submit.busy = false
    missedWay = undefined
  })
  return submit
}

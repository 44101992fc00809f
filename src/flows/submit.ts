import { shallowReactive } from 'vue'
import { onEnter, usePage } from '@/platform/pages'
import { newEntry, type Entry } from '@/utils/entry'
import { cancelOpening } from '@/utils/navigation'
import { failureOf } from './ask'

export interface Submit {
  /** Under way, or done and about to leave: the button takes no more taps. */
  busy: boolean
  /**
   * For calls that would make the same thing twice. It lasts until the server has taken it, or the form is left; a
   * dialog in which something new begins sets a new one.
   */
  entry: Entry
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

export function useSubmit(): Submit {
  // Not the component that has saved: what it was for may be gone with the save.
  const page = usePage()
  const isOnTop = () => page?.onTop.value ?? true
  let isRunning = false
  let waysAhead = 0
  let missedWay: (() => void) | undefined
  const submit: Submit = shallowReactive({
    busy: false,
    entry: newEntry(),
    async run(work) {
      if (submit.busy) return
      submit.busy = isRunning = true
      missedWay = undefined
      let succeeded: boolean | void = false
      try {
        succeeded = await work()
      } catch (error) {
        failureOf(error)
      } finally {
        isRunning = false
        if (!succeeded) submit.busy = false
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

import { on } from '@/platform/events'
import { WRITING } from '@/platform/http'
import { onLoad, onShow, usePage } from '@/platform/pages'

/** Told when a save has ended whose form the user had left meanwhile. */
export const SAVED_LATE = 'savedLate'

/**
 * Runs when the page shows again after another one has sent something to the server, which may have changed what is
 * shown here. When the user was back before the reply, it runs as soon as that is there. The answer is for what
 * reloads by itself: it takes the place of this run, or orders one for the next show, and tells whether one was due.
 */
export function onSavedElsewhere(reload: () => unknown): (isOutdated?: boolean) => boolean {
  const page = usePage()
  let isOutdated = false
  function catchUp(): void {
    // What the page reloads by itself when it shows comes first.
    queueMicrotask(() => {
      if (!isOutdated || !page?.onTop.value) return
      isOutdated = false
      reload()
    })
  }
  function markOutdated(): void {
    isOutdated = true
    catchUp()
  }
  onShow(catchUp)
  onLoad(() => {
    on(SAVED_LATE, markOutdated)
    // A write whose reply is lost may have been booked too.
    on(WRITING, (end: Promise<unknown>) => page?.onTop.value || void end.then(markOutdated))
  })
  return (isStillOutdated = false) => {
    const wasOutdated = isOutdated
    isOutdated = isStillOutdated
    return wasOutdated
  }
}

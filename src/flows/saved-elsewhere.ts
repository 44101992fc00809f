import { on } from '@/platform/events'
import { WRITING } from '@/platform/http'
import { onLoad, onShow, usePage } from '@/platform/pages'

/**
 * Runs when the page shows again after another one has sent something to the server, which may have changed what is
 * shown here. When the user was back before the reply, it runs as soon as that is there. The answer tells that the
 * page has just been reloaded anyway.
 */
export function onSavedElsewhere(reload: () => unknown): () => void {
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
  onShow(catchUp)
  onLoad(() =>
    on(WRITING, (end: Promise<unknown>) => {
      if (page?.onTop.value) return
      // A write whose reply is lost may have been booked too.
      void end.then(() => {
        isOutdated = true
        catchUp()
      })
    }),
  )
  return () => (isOutdated = false)
}

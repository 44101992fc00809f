let isOnErrand = false

/**
 * The app itself sends the user to the camera, the file chooser, the dialler or another app. He is in the middle
 * of something, so that absence doesn't count as leaving the app.
 */
export function startErrand(): void {
  isOnErrand = true
  // Not every phone leaves the app for it: with his next touch the user is back in any case.
  addEventListener('pointerdown', () => (isOnErrand = false), { once: true, capture: true })
}

/** Tells when the user leaves the app; what `onLeave` answers is called when he returns. */
export function watchBackground(onLeave: () => (() => void) | undefined): void {
  let onReturn: (() => void) | undefined
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) {
      onReturn = isOnErrand ? undefined : onLeave()
      return
    }
    isOnErrand = false
    onReturn?.()
    onReturn = undefined
  })
}

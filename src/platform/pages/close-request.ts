declare global {
  interface Window {
    /** Chromium has it from 126 on; TypeScript doesn't know it yet. */
    CloseWatcher?: new () => EventTarget & { destroy(): void }
  }
}

/** Hears of each press before anything closes here, and answers true when it has used it. */
let usesPress = () => false
export const setFirstListener = (listener: () => boolean) => void (usesPress = listener)

/**
 * Hears of the back button before the history does, where the browser can tell: under the app's first page the history
 * has no entry by which the press could be caught. Call the answer when there is nothing to close any more.
 */
export function watchCloseRequest(close: () => void): () => void {
  const watcher = window.CloseWatcher && new window.CloseWatcher()
  const onPress = () => void (usesPress() || close())
  watcher?.addEventListener('close', onPress)
  return () => {
    watcher?.removeEventListener('close', onPress)
    // A dialog also closes by itself on the Escape key: the same press must not go on to what lies below.
    setTimeout(() => watcher?.destroy())
  }
}

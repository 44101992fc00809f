import { createApp, type Component } from 'vue'
import { hideLoading, showLoading, showToast } from './feedback'
import { askOverPage, type OverlayOpened } from './pages/shell'
import './sheet.css'

/**
 * Opens a view of the phone over all pages: its code is fetched now, and its event `close` closes it. Answers with
 * what it was closed with, or nothing when the user went back.
 */
export function openSheet<Answer>(
  fetchView: () => Promise<{ default: Component }>,
  props: Record<string, unknown> = {},
): Promise<Answer | undefined> {
  showLoading('加载中', true)
  return askOverPage(
    () =>
      fetchView()
        .catch(() => undefined)
        .finally(hideLoading),
    (view, overlayOpened) =>
      view
        ? mountSheet<Answer>(view.default, props, overlayOpened)
        : void showToast('打开失败，请检查网络后重试'),
  )
}

function mountSheet<Answer>(
  view: Component,
  props: Record<string, unknown>,
  overlayOpened: OverlayOpened,
): Promise<Answer | undefined> {
  return new Promise(resolve => {
    const place = document.createElement('div')
    place.className = 'app-sheet'
    document.body.append(place)
    const close = (answer?: Answer) => {
      gone()
      resolve(answer)
      place.classList.add('leaving')
      const moving = place.getAnimations().map(animation => animation.finished)
      void Promise.allSettled(moving).then(() => {
        app.unmount()
        place.remove()
      })
    }
    const gone = overlayOpened(() => close())
    const app = createApp(view, { ...props, onClose: close })
    app.mount(place)
  })
}

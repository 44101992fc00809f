import { createApp, type Component } from 'vue'
import { hideLoading, showLoading, showToast } from './feedback'
import { overlayOpened } from './pages/shell'
import './sheet.css'

/**
 * Opens a view of the phone over all pages: its code is fetched now, and its event `close` closes it. Answers with
 * what it was closed with, or nothing when the user went back.
 */
export async function openSheet<Answer>(
  fetchView: () => Promise<{ default: Component }>,
  props: Record<string, unknown> = {},
): Promise<Answer | undefined> {
  showLoading('加载中', true)
  const view = await fetchView().catch(() => undefined)
  hideLoading()
  if (!view) {
    showToast('打开失败，请检查网络后重试')
    return undefined
  }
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
    const app = createApp(view.default, { ...props, onClose: close })
    app.mount(place)
  })
}

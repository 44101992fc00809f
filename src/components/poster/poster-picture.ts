/*
 * Holds the state between a page and the component that draws its poster. `draw` hands over a
 * description and shows the indicator, `takePicture` receives the result, and `save` or `send`
 * then uses the picture. After the page is unloaded, late results are dropped so that they don't
 * touch the feedback of the next page.
 */
import { ref, shallowRef } from 'vue'
import { hideLoading, showLoading, showToast, type ToastOptions } from '@/platform/feedback'
import { saveImage } from '@/platform/media'
import { onUnload } from '@/platform/pages'
import { shareImage } from '@/platform/share'
import type { Painting } from './painting'

interface PosterFeedback {
  waitingText?: string
  failureIcon?: ToastOptions['icon']
}

/** Has a poster drawn by a `poster-canvas`, and saves or shares its picture. */
export function usePosterPicture({ waitingText = '图片合成中...', failureIcon }: PosterFeedback = {}) {
  const painting = shallowRef<Painting>()
  const picture = ref('')
  let isSaving = false
  let isGone = false
  let indicatorTimer: ReturnType<typeof setTimeout> | undefined
  onUnload(() => {
    isGone = true
    endWaiting()
  })

  /** A timer that ran on would take the indicator from the next poster, or the next page. */
  function endWaiting(): void {
    clearTimeout(indicatorTimer)
    hideLoading()
  }

  function draw(described: Painting): void {
    if (isGone) return
    showLoading(waitingText)
    painting.value = described
  }

  /** Gives the poster up, drawn or not. */
  function discard(): void {
    painting.value = undefined
    picture.value = ''
    endWaiting()
  }

  function takePicture({ errMsg, tempFilePath }: { errMsg: string; tempFilePath?: string }): void {
    if (isGone) return
    clearTimeout(indicatorTimer)
    // The indicator stays for one more second after a result, and a further result starts that
    // second anew.
    indicatorTimer = setTimeout(endWaiting, 1000)
    if (errMsg === 'canvasdrawer:ok' && tempFilePath) picture.value = tempFilePath
    else showToast(errMsg, { icon: failureIcon, duration: 2000 })
  }

  async function save(): Promise<void> {
    if (!picture.value) {
      // The picture may still be on its way, so it gets three seconds once; if there is none by
      // then, saving ends without a word.
      showLoading('图片生成中...')
      await new Promise(resolve => setTimeout(resolve, 3000))
      // The unload has already hidden the indicator, and hiding again could take away that of
      // another page.
      if (isGone) return
      hideLoading()
      if (!picture.value) return
    }
    try {
      if (await saveImage(picture.value)) showToast('保存图片成功', { icon: 'success', duration: 2000 })
    } catch {
      showToast('保存图片失败，请检查相册权限', 2000)
    }
  }

  /** Takes the choice of a `share-list`. */
  function send({ type }: { type: 0 | 1 | 2 }): void {
    // A running save, its waiting time included, holds back both further saves and sharing.
    if (isSaving) return
    if (type === 0) {
      isSaving = true
      void save().finally(() => (isSaving = false))
    } else if (picture.value) shareImage(type === 1 ? 'chat' : 'moments', picture.value).catch(console.error)
  }

  return { painting, picture, draw, discard, takePicture, save, send }
}

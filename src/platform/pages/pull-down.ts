import { onMounted, ref, type ShallowRef } from 'vue'
import { tell, type Page } from './page'

/** How far the body has to be pulled, in px. */
const ENOUGH = 56

/** Lets the user pull the page down to refresh it. */
export function usePullDown(page: Page | undefined, body: Readonly<ShallowRef<HTMLElement | null>>) {
  const pulled = ref(0)
  const moving = ref(false)
  let startX = 0
  let startY = 0
  let pulling = false

  function onTouchStart(event: TouchEvent): void {
    const touch = event.touches[0]
    // A page that doesn't listen wouldn't end the refresh.
    const isAwaited = !!page?.listeners.pullDownRefresh.size
    pulling = isAwaited && !!touch && event.touches.length === 1 && !body.value?.scrollTop
    if (!touch || !pulling) return
    startX = touch.clientX
    startY = touch.clientY
    // What lies under the finger may go meanwhile, as when a list comes: it alone still hears of the release.
    for (const end of ['touchend', 'touchcancel'])
      event.target?.addEventListener(end, onTouchEnd, { once: true, passive: true })
  }

  function onTouchMove(event: TouchEvent): void {
    const touch = event.touches[0]
    if (!pulling || !touch) return
    const down = touch.clientY - startY
    if (
      !pulled.value &&
      (down <= 0 || Math.abs(touch.clientX - startX) > down || innerScrolled(event.target))
    ) {
      pulling = down === 0
      return
    }
    if (event.cancelable) event.preventDefault()
    moving.value = true
    // The further it is pulled, the heavier it gets.
    pulled.value = down <= 0 ? 0 : ENOUGH * 2 * (1 - Math.exp(-down / (ENOUGH * 3)))
  }

  /** A list inside the body that is scrolled itself moves back first. */
  function innerScrolled(target: EventTarget | null): boolean {
    for (let element = target as HTMLElement | null; element && element !== body.value;)
      if (element.scrollTop > 0) return true
      else element = element.parentElement
    return false
  }

  function onTouchEnd(): void {
    if (!moving.value || !page) return
    moving.value = pulling = false
    const isWanted = pulled.value >= ENOUGH
    pulled.value = 0
    if (!isWanted || page.refreshing.value) return
    page.refreshing.value = true
    tell(page, 'pullDownRefresh')
  }

  let isListening = false

  /** Only at the top: a swipe that may be taken for a pull doesn't scroll before the script has seen it. */
  function listenAtTop(element: HTMLElement): void {
    const isWanted = element.scrollTop <= 0 || moving.value
    if (isWanted === isListening) return
    isListening = isWanted
    if (isWanted) element.addEventListener('touchmove', onTouchMove, { passive: false })
    else element.removeEventListener('touchmove', onTouchMove)
  }

  onMounted(() => {
    const element = body.value
    if (!page?.canPullDown || !element) return
    listenAtTop(element)
    element.addEventListener('scroll', () => listenAtTop(element), { passive: true })
    element.addEventListener('touchstart', onTouchStart, { passive: true })
  })
  return { pulled, moving, isEnough: () => pulled.value >= ENOUGH }
}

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
    pulling = !!touch && event.touches.length === 1 && !body.value?.scrollTop
    if (!touch || !pulling) return
    startX = touch.clientX
    startY = touch.clientY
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

  // Only where it is of use: a body whose touches are listened to scrolls less smoothly.
  onMounted(() => {
    if (!page?.canPullDown || !body.value) return
    body.value.addEventListener('touchstart', onTouchStart, { passive: true })
    body.value.addEventListener('touchmove', onTouchMove, { passive: false })
    body.value.addEventListener('touchend', onTouchEnd, { passive: true })
    body.value.addEventListener('touchcancel', onTouchEnd, { passive: true })
  })
  return { pulled, moving, isEnough: () => pulled.value >= ENOUGH }
}

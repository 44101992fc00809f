import { onMounted, type ShallowRef } from 'vue'
import { usePage } from '@/platform/pages'

/** In px. */
const FAR_ENOUGH = 60
/** The phone's own back gesture begins at the screen's edges. */
const EDGE = 24

/** Tells of a swipe across the page's body, or across an area of it: 1 asks for the next pane, -1 for the one before. */
export function onSideSwipe(
  listener: (step: 1 | -1) => void,
  area?: Readonly<ShallowRef<HTMLElement | null>>,
): void {
  const page = usePage()
  let start: Touch | undefined

  function begin({ touches }: TouchEvent): void {
    const [touch] = touches
    const box = page?.scroller?.getBoundingClientRect()
    const isInside = touch && box && touch.clientX > box.left + EDGE && touch.clientX < box.right - EDGE
    start = isInside && touches.length === 1 ? touch : undefined
  }
  function end({ changedTouches: [touch] }: TouchEvent): void {
    if (!start || !touch) return
    const across = start.clientX - touch.clientX
    const along = start.clientY - touch.clientY
    if (Math.abs(across) > Math.max(FAR_ENOUGH, 2 * Math.abs(along))) listener(across > 0 ? 1 : -1)
  }

  onMounted(() => {
    const element = area ? area.value : page?.scroller
    // Else a browser may take the swipe for a way back.
    if (element) element.style.touchAction = 'pan-y'
    element?.addEventListener('touchstart', begin, { passive: true })
    element?.addEventListener('touchend', end, { passive: true })
    // A finger that scrolls a strip within it asks for no other pane.
    element?.addEventListener('scroll', ({ target }) => target === element || (start = undefined), true)
  })
}

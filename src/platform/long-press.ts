import type { ObjectDirective } from 'vue'

const HOLD = 350
/** A finger never lies quite still. */
const SLACK = 10

const handlers = new WeakMap<HTMLElement, () => void>()

/**
 * `v-long-press="edit"`: the element is held for a moment. The release that follows is no tap, whatever lies
 * under the finger by then.
 */
export const vLongPress: ObjectDirective<HTMLElement, () => void> = {
  mounted(element, { value }) {
    handlers.set(element, value)
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    const stop = () => clearTimeout(timer)
    element.addEventListener('pointerdown', ({ isPrimary, button, x, y }) => {
      stop()
      if (!isPrimary || button) return
      start = { x, y }
      timer = setTimeout(() => {
        ignoreRelease()
        handlers.get(element)?.()
      }, HOLD)
    })
    element.addEventListener('pointermove', ({ x, y }) => {
      if (Math.hypot(x - start.x, y - start.y) > SLACK) stop()
    })
    for (const end of ['pointerup', 'pointercancel', 'pointerleave']) element.addEventListener(end, stop)
    // The phone's own menu for pictures and links would come in between.
    element.addEventListener('contextmenu', event => event.preventDefault())
  },
  updated: (element, { value }) => void handlers.set(element, value),
}

/** What is held or dragged gets no click when it is let go. */
export function ignoreRelease(): void {
  const next = new AbortController()
  const { signal } = next
  addEventListener('click', event => event.stopPropagation(), { capture: true, signal })
  // A key, too, can click a button.
  for (const type of ['pointerdown', 'keydown'])
    addEventListener(type, () => next.abort(), { capture: true, signal })
}

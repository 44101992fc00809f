import { onMounted, watch, type ShallowRef } from 'vue'
import { usePage } from '@/platform/pages'
import { state } from '@/store'

/** The height that the calendar publishes, by the weeks that it shows. */
export const calendarHeightOf = (weeks: number): string => `${weeks * 70}rpx`

/** In px: a shorter way down only scrolls the panel. */
const UNFOLDING_SWIPE = 240

/** Swipes on the page's body fold and unfold the calendar above it. Once that is folded, the body shows its top. */
export function useCalendarFold(
  calendar: Readonly<ShallowRef<{ fold(): void; unfold(): void } | null>>,
): void {
  const page = usePage()

  function follow({ target, changedTouches: [start] }: TouchEvent): void {
    function end(event: Event): void {
      const travel = (event as TouchEvent).changedTouches[0]!.clientY - start!.clientY
      if (travel > UNFOLDING_SWIPE) calendar.value?.unfold()
      else if (travel < 0) calendar.value?.fold()
    }
    // The day may arrive meanwhile and replace what was touched; then the body doesn't hear of the touch's end.
    target?.addEventListener('touchend', end, { once: true, passive: true })
    target?.addEventListener('touchcancel', () => target.removeEventListener('touchend', end), { once: true })
  }
  onMounted(() => page?.scroller?.addEventListener('touchstart', follow, { passive: true }))

  watch(
    () => state.signIn.calendarHeight,
    height => height === calendarHeightOf(1) && page?.onTop.value && page.scroller?.scrollTo(0, 0),
  )
}

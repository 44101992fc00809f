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
  let startY = 0

  const begin = ({ changedTouches }: TouchEvent) => (startY = changedTouches[0]!.clientY)
  function end({ changedTouches }: TouchEvent): void {
    const travel = changedTouches[0]!.clientY - startY
    if (travel > UNFOLDING_SWIPE) calendar.value?.unfold()
    else if (travel < 0) calendar.value?.fold()
  }
  onMounted(() => {
    page?.scroller?.addEventListener('touchstart', begin, { passive: true })
    page?.scroller?.addEventListener('touchend', end, { passive: true })
  })

  watch(
    () => state.signIn.calendarHeight,
    height => height === calendarHeightOf(1) && page?.onTop.value && page.scroller?.scrollTo(0, 0),
  )
}

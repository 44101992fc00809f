import { computed, ref, watch, type ComputedRef } from 'vue'

/** So many rows fill the screen; those below it may come faster. */
const FIRST_SCREEN = 10
const BELOW = 5

/** Once a frame has been drawn, so that what is done doesn't hold it up. */
const afterNextFrame = (run: () => void) => requestAnimationFrame(() => setTimeout(run))

/** The rows of a list, of which new ones come a few at a time: the first are drawn sooner, and no frame is long. */
export function useInSteps<Row>(rows: () => readonly Row[], rowsAStep = 2): ComputedRef<Row[]> {
  const drawn = ref(0)
  const shown = computed(() =>
    rows().slice(0, drawn.value + (drawn.value < FIRST_SCREEN ? rowsAStep : BELOW)),
  )
  watch(
    () => shown.value.length,
    count => afterNextFrame(() => (drawn.value = count)),
    { immediate: true },
  )
  return shown
}

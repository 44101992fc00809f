import { computed, ref, watch, type ComputedRef } from 'vue'

const ROWS_A_STEP = 2

export const afterNextFrame = (run: () => void) => requestAnimationFrame(() => requestAnimationFrame(run))

/** The rows of a list, of which new ones come a few at a time: the first are drawn sooner, and no frame is long. */
export function useInSteps<Row>(rows: () => readonly Row[]): ComputedRef<Row[]> {
  const drawn = ref(0)
  const shown = computed(() => rows().slice(0, drawn.value + ROWS_A_STEP))
  watch(
    () => shown.value.length,
    count => afterNextFrame(() => (drawn.value = count)),
    { immediate: true },
  )
  return shown
}

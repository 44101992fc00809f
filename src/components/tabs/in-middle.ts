import { nextTick, onMounted, watch, type ShallowRef } from 'vue'

/** Brings the current entry of a row that scrolls sideways into its middle. */
export function useInMiddle(row: Readonly<ShallowRef<HTMLElement | null>>, current: () => unknown): void {
  const show = (behavior: ScrollBehavior) => {
    const entry = row.value?.children[Number(current())] as HTMLElement | undefined
    if (row.value && entry)
      row.value.scrollTo({
        left: entry.offsetLeft - (row.value.clientWidth - entry.offsetWidth) / 2,
        behavior,
      })
  }
  // Measuring at once would lay the page out before its other parts are there; the first entry needs no scrolling.
  onMounted(() => Number(current()) > 0 && requestAnimationFrame(() => show('auto')))
  watch(current, async () => {
    await nextTick()
    show('smooth')
  })
}

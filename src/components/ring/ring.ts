import { shallowRef, watch } from 'vue'

/** What a ring draws: how much of it is filled, its size in px and its colours. */
export interface RingLook {
  /** Per cent. */
  value: number
  progressWidth: number
  progressHeight: number
  /** The width of the ring's line in px. */
  borderWidth: number
  /** The whole ring, under the bar. */
  bgColor: string
  /** The bar's colours from its left to its right. */
  startColor: string
  endColor: string
}

/** The record that a page passes to a ring; the target ring shows the texts, the attendance ring the counts. */
export interface RingChartInfo extends RingLook {
  done?: string
  target?: string
  title?: string
  normal?: number
  abnormal?: number
}

const plain: RingLook = {
  value: 0,
  progressWidth: 110,
  progressHeight: 110,
  borderWidth: 7,
  bgColor: '#BCE6FC',
  startColor: '#20ACF5',
  endColor: '#20ACF5',
}

/**
 * A figure or text of the record, or the one that the page gives beside it. With a new record a 0 or an empty text
 * counts as not given; a later change to 0 counts, one to an empty text leaves what is shown.
 */
export function useOwn<K extends 'value' | 'done' | 'target' | 'title' | 'normal' | 'abnormal'>(
  record: () => Partial<RingChartInfo>,
  field: K,
  own: () => NonNullable<RingChartInfo[K]>,
) {
  const shown = shallowRef<RingChartInfo[K]>()
  const isGiven = (value: string | number) => (typeof value === 'string' ? value !== '' : value >= 0)
  watch(record, info => (shown.value = own() && isGiven(own()) ? own() : info[field]), { immediate: true })
  watch(own, value => isGiven(value) && (shown.value = value))
  return shown
}

/** What a ring draws; each new look is drawn from 0. */
export function useRingLook(record: () => Partial<RingChartInfo>, valueNum: () => number) {
  const look = shallowRef(plain)
  const value = useOwn(record, 'value', valueNum)
  watch([record, value], ([info]) => (look.value = { ...plain, ...info, value: value.value ?? 0 }), {
    immediate: true,
  })
  return look
}

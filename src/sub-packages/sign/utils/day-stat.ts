import { shallowRef, watch } from 'vue'
import type { ClockDay } from '@/store/records/attendance'

/** The dots of a person's month. They stay on the calendar while another day loads. */
export function useDots(day: () => ClockDay | undefined) {
  const dotList = shallowRef<{ date: string }[]>([])
  watch(day, data => data && (dotList.value = (data.abnormal_stat ?? []).map(date => ({ date }))))
  return dotList
}

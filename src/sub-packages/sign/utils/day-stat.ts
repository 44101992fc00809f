import { shallowRef, watch } from 'vue'
import { useLoad, type Ask } from '@/flows/load'
import type { ClockDay } from '@/store/records/attendance'

/** A person's day, and the dots of its month. They stay on the calendar while another day loads. */
export function usePersonalDay(read: (ask: Ask) => Promise<ClockDay>) {
  const day = useLoad(read)
  const dotList = shallowRef<{ date: string }[]>([])
  watch(
    () => day.data,
    data => data && (dotList.value = (data.abnormal_stat ?? []).map(date => ({ date }))),
  )
  return { day, dotList }
}

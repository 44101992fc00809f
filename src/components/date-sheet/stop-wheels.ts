import { nextTick } from 'vue'
import type { DatePickerInstance } from 'vant'

/** Wheels that are still turning stop, and set what they were turned for. */
export async function stopWheels(wheels: DatePickerInstance | null): Promise<void> {
  wheels?.confirm()
  await nextTick()
}

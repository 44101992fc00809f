import { ref } from 'vue'
import type { MonthSelection } from '@/components/month-picker/month-selection'
import { monthKey, thisMonth } from './month-target'

/** The month of a page with a month picker. A swipe into another year changes the title only. */
export function useChosenMonth(onChange: () => unknown) {
  const month = ref(thisMonth())
  const shownYear = ref('')

  function chooseMonth({ selYear, selMouth, curYear }: MonthSelection): void {
    shownYear.value = String(curYear)
    const chosen = monthKey(selYear, selMouth)
    if (chosen === month.value) return
    month.value = chosen
    onChange()
  }
  return { month, shownYear, chooseMonth }
}

import { ref } from 'vue'
import { monthKey, thisMonth } from './month-target'

/** What the month picker tells: the chosen month, and the year that it shows. */
export interface MonthSelection {
  selYear: number
  selMouth: number
  curYear: number
}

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

import { reactive } from 'vue'
import { useLoad } from '@/flows/load'
import { onShow } from '@/platform/pages'
import { dayText, twoDigits } from '@/utils/dates'
import { MyTaskView } from '@/utils/task-codes'

const monthOf = (day: string) => day.slice(0, 7)

/** The user's points of this month, the tasks of the chosen day, and the marks of that day's month. */
export function useMyPoints() {
  const days = reactive({ today: dayText(), chosen: dayText() })
  const account = useLoad(ask => ask('getMyAccount'))
  const marks = useLoad(async ask => {
    const month = monthOf(days.chosen)
    const marked = await ask('getMyCalendarList', { month })
    return (marked ?? []).map(({ day, status }) => ({ datetime: `${month}-${twoDigits(day)}`, status }))
  })
  const tasks = useLoad(
    ask => ask('getMyTaskList', { type: MyTaskView.received, date: days.chosen }),
    ({ task_num }) => !task_num,
  )

  function turnTo(day: string): void {
    // Another day's rows would open the wrong details while the new ones are on their way.
    if (day !== days.chosen) tasks.data = undefined
    days.chosen = day
  }

  function choose(day: string): void {
    const needsMarks = monthOf(day) !== monthOf(days.chosen) || !marks.data
    // Midnight may have passed while the page was open.
    days.today = dayText()
    turnTo(day)
    void tasks.load()
    if (needsMarks) void marks.renew()
  }

  function followDay(): void {
    // The app may have stayed open over night.
    if (days.chosen === days.today) turnTo(dayText())
    days.today = dayText()
  }

  const parts = [account, marks, tasks]
  const load = async () => (await Promise.all(parts.map(part => part.load()))).every(Boolean)

  function loadToday(): Promise<boolean> {
    turnTo(days.today)
    followDay()
    return load()
  }

  /** Called in the setup of what shows them. */
  function keepFresh(): void {
    onShow(followDay)
    for (const part of parts) part.keepFresh()
  }

  return { days, account, marks, tasks, choose, load, loadToday, keepFresh }
}

export type MyPoints = ReturnType<typeof useMyPoints>

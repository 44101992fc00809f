/** The period of the data briefing, which the workbench hands to the full page. */
export interface BriefingPeriod {
  timeString: string
  /** The code of the period; none while a range of two days is chosen. */
  timeId: number | ''
  timeArr: string[]
}

export const thisMonth = (): BriefingPeriod => ({ timeString: '本月', timeId: 5, timeArr: [] })

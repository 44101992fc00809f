/** What the points detail by period reads of a ranking card's configuration. */
export interface RankData {
  dateList?: { name: string }[]
  dateName?: string
  dateCurrent?: number
  customDateIndex?: number
  customDate?: number[]
  pickerList?: { multiple?: boolean; multipleCheckList?: string[] }[]
  rankList?: {
    contrast?: {
      status?: boolean
      title?: string
      date?: number[]
      divisionText?: string
      mode?: 'date' | 'year-month'
    }
  }
}

/** The last of the pickers with several choices decides whether two rankings are compared. */
export const isComparing = ({ pickerList }: RankData): boolean =>
  !!pickerList
    ?.filter(({ multiple }) => multiple)
    .at(-1)
    ?.multipleCheckList?.includes('排名对比')

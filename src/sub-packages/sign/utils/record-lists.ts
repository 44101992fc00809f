import { Abnormality, abnormalityNames } from '@/utils/attendance-codes'
import { twoDigits } from '@/utils/dates'

/** A status or label to filter by. Its value is a text, since 0 is a code too; empty means all. */
export interface FilterChoice {
  name: string
  value: string
}

export const anyChoice: FilterChoice = { name: '全部', value: '' }

const choicesOf = (...codes: number[]): FilterChoice[] => [
  anyChoice,
  ...codes.map(code => ({ name: abnormalityNames[code]!, value: String(code) })),
]

const { late, earlyLeave, missingClock, absence, wrongPlace } = Abnormality
export const teamStatusChoices = choicesOf(late, earlyLeave, missingClock, absence, wrongPlace)
export const ownStatusChoices = choicesOf(wrongPlace, late, earlyLeave, missingClock, absence)

/** The rows of a month name their day only in words: "3月9日 周一". */
export const dateOfLine = (month: string, words: string): string =>
  `${month}-${twoDigits(Number(words.match(/\d+/g)?.[1]))}`

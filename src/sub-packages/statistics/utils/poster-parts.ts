import mark from '@/assets/mark.svg'
import type { ImageView, Painting, RectView, TextView } from '@/components/poster/painting'
import { settings } from '@/settings'
import { signedIn } from '@/store'
import { filterMoney, type Amount } from '@/utils/money'
import { maxTextOverflow } from '@/utils/text'
import bronze from '../assets/medal-bronze.svg'
import gold from '../assets/medal-gold.svg'
import silver from '../assets/medal-silver.svg'

type Views = Painting['views']
type Box = [left: number, top: number, width: number, height: number]

export const POSTER_WIDTH = 590
export const ROW_HEIGHT = 100
/** Phones refuse a canvas of more than 16 million pixels. */
export const MOST_ROWS = 250

const boxOf = ([left, top, width, height]: Box) => ({ left, top, width, height })
export const image = (url: string, ...box: Box): ImageView => ({ type: 'image', url, ...boxOf(box) })
export const rect = (background: string, ...box: Box): RectView => ({
  type: 'rect',
  background,
  ...boxOf(box),
})

/** Writes lines in one size and colour. `budget` cuts a line; a Chinese character counts as two. */
export const pen =
  (fontSize: number, color: string) =>
  (content: string | undefined, left: number, top: number, budget = Infinity): TextView => ({
    type: 'text',
    content: maxTextOverflow(content ?? '', budget),
    fontSize,
    color,
    left,
    top,
  })
type Pen = ReturnType<typeof pen>

/** The line ends at its position, so that a long one stays within its panel. */
export const flushRight = (line: TextView): TextView => ({ ...line, textAlign: 'right' })

export const writeTime = pen(20, '#fff')
export const wholeNumber = (amount: Amount): string => filterMoney(amount, false)
export const slashed = (date: string): string => date.replaceAll('-', '/')
export const companyName = (): string => signedIn.value.user.company?.name || settings.companyWord

export const companyLine = (logoTop: number, nameTop: number): Views => [
  // A white rim sets the blue mark off from a blue ground.
  { ...rect('#fff', 22, logoTop - 2, 68, 68), radius: 19 },
  image(mark, 24, logoTop, 64, 64),
  pen(24, '#fff')(companyName(), 104, nameTop, 26),
]

/** A medal for the first three rows, the number for the others. */
export function place(row: number, write: Pen, left: number, top: number, medalTop = top) {
  const medal = [gold, silver, bronze][row]
  return medal ? image(medal, left, medalTop, 40, 36) : write(String(row + 1), left + 10, top)
}

/** The views of all rows, with a divider between each two. */
export const dividedRows = <Row>(
  rows: readonly Row[],
  viewsOf: (row: Row, index: number) => Views,
  dividerAbove: (index: number) => RectView,
): Views => rows.flatMap((row, index) => [...(index ? [dividerAbove(index)] : []), ...viewsOf(row, index)])

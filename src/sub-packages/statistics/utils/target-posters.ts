/*
 * Turns the figures of a month's targets into paintings, which are lists of positioned views and
 * not yet pictures. The briefing has a fixed height and room for three rows, while the ranking
 * computes its height from the rows it draws. Both take the month as "yyyy-MM" and share the pens
 * below, and the company line at the foot comes from the signed-in user. Later views lie over
 * earlier ones, so the grounds come first.
 */
import type { Painting } from '@/components/poster/painting'
import { signedIn } from '@/store'
import type { TargetSpeedItem } from '@/store/records/targets'
import type { Amount } from '@/utils/money'
import { maxTextOverflow } from '@/utils/text'
import ownPlace from '../assets/place-own.svg'
import teamPlace from '../assets/place-team.svg'
import ground from '../assets/target-ground.svg'
import head from '../assets/target-head.svg'
import strip from '../assets/target-strip.svg'
import {
  companyLine,
  companyName,
  dividedRows,
  flushRight,
  image,
  MOST_ROWS,
  pen,
  place,
  POSTER_WIDTH,
  rect,
  ROW_HEIGHT,
  slashed,
  wholeNumber,
  writeTime,
} from './poster-parts'

const writeTitle = pen(36, '#fff')
const write = pen(32, '#66728A')
const writeValue = pen(36, '#66728A')
const writePlace = pen(36, '#FCB138')
const DIVIDER = '#F2F2F2'

/**
 * "2026-04" gives "04", and the number drops the zero: "4月".
 */
const monthName = (month: string) => `${Number(month.slice(5))}月`
const timeLine = (month: string) => `时间：\u00a0${slashed(month)} `

/** What the user or his team has achieved in a month, "yyyy-MM". */
export function targetBriefingPoster(
  month: string,
  isTeam: boolean,
  rows: readonly TargetSpeedItem[],
): Painting {
  const name = isTeam ? companyName() : (signedIn.value.user.nickname ?? '')
  // The budget cuts each text to its column. A rank of 0 counts as none, and an own badge sits 8
  // higher than a team's.
  const cells = ({ obj_name, total, rank }: TargetSpeedItem, top: number) => [
    write(obj_name, 56, top, 10),
    write(wholeNumber(total), 262, top, 7),
    image(isTeam ? teamPlace : ownPlace, 402, isTeam ? top + 4 : top - 4, 36, 36),
    writePlace(String(rank || '无排名'), 436, top, 7),
  ]
  // Three rows at a step of 108 fill the white panel of 324 exactly, so a fourth would run out of
  // it.
  return {
    width: POSTER_WIDTH,
    height: 768,
    views: [
      image(ground, 0, 0, POSTER_WIDTH, 768),
      writeTitle(`${name}${monthName(month)}战绩`, 90, 54, 25),
      writeTime(timeLine(month), 136, 140),
      rect('#fff', 24, 214, 542, 324),
      image(strip, 54, 564, 488, 64),
      ...companyLine(672, 698),
      ...dividedRows(
        rows.slice(0, 3),
        (row, index) => cells(row, 246 + 108 * index),
        index => rect(DIVIDER, 56, 214 + 106 * index, 478, 1),
      ),
    ],
  }
}

interface TargetRanking {
  month: string
  indicatorName: string
  rows: readonly { name: string; value?: Amount; unit?: string }[]
  /** The poster of the whole ranking has a narrower foot than that of the card. */
  isWhole?: boolean
}

/**
 * The last two figures are measured up from the bottom edge, so the foot moves down as the panel
 * grows.
 */
const cardFoot = { padding: 8, height: 153, logoUp: 100, nameUp: 77 }
const wholeFoot = { padding: 20, height: 138, logoUp: 80, nameUp: 56 }

export function targetRankPoster({ month, indicatorName, rows, isWhole }: TargetRanking): Painting {
  // At 250 rows the whole poster is 25,332 high, which at this width stays below 15 million
  // pixels.
  const drawn = rows.slice(0, MOST_ROWS)
  const foot = isWhole ? wholeFoot : cardFoot
  const panelHeight = ROW_HEIGHT * drawn.length + foot.padding
  // Five rows on the card give a panel of 508 and a height of 174 + 508 + 153 = 835. The panel
  // starts at 192, so 18 of the foot's height lie beside it.
  const height = 174 + panelHeight + foot.height
  return {
    width: POSTER_WIDTH,
    height,
    views: [
      image(head, 0, 0, POSTER_WIDTH, 150),
      writeTitle(`${monthName(month)}${indicatorName}排行榜`, 90, 54, 25),
      rect('#4491F2', 0, 145, POSTER_WIDTH, height - 145),
      rect('#fff', 24, 192, 542, panelHeight),
      ...companyLine(height - foot.logoUp, height - foot.nameUp),
      ...dividedRows(
        drawn,
        ({ name, value, unit }, index) => {
          const top = 230 + ROW_HEIGHT * index
          // The number is cut before the unit joins it, so a long number never costs the unit. The
          // line ends at 530, where the dividers end too.
          return [
            place(index, write, 56, top, top - 5),
            write(name, 156, top, 7),
            flushRight(writeValue(maxTextOverflow(wholeNumber(value), 7) + (unit ?? ''), 530, top)),
          ]
        },
        index => rect(DIVIDER, 56, 200 + ROW_HEIGHT * index, 474, 1),
      ),
      writeTime(timeLine(month), 138, 142),
    ],
  }
}

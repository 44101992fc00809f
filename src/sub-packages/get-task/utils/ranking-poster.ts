/*
 * Turns one user's ranking into a description of a poster, 590 by 840, for a painter to draw.
 * `rankingPoster` puts the backgrounds, the text lines, the ornaments and two discs with initials
 * into one list of views. The boxes and lines are exported separately, so that they can also be
 * used without the whole painting.
 */
import { weekOf } from '@/components/month-calendar/weeks'
import type { Painting } from '@/components/poster/painting'
import type { OwnRanking } from '@/store/records/tasks'
import { dayText, formatDate } from '@/utils/dates'
import { maxTextOverflow } from '@/utils/text'
import disc from '../assets/ranking-disc.svg'
import ground from '../assets/ranking-ground.svg'
import ornament from '../assets/ranking-ornament.svg'
import { rankingOfPoster } from './ranking'

/**
 * `mine` may lack any field: a missing ranking reads `--`, missing points read 0 and a missing
 * name is empty. A ranking of 0 also reads `--`.
 */
export interface PosterFacts {
  type?: number
  mine: Partial<OwnRanking>
  companyName: string
  now: Date
}

/**
 * A week runs from its first to its last day: 4 March 2026 gives `2026/03/02-2026/03/08`. A day
 * has one date and so no dash, and an unknown word leaves an empty string.
 */
function periodLine(word: string | undefined, now: Date): string {
  if (word === '月') return formatDate(now, 'yyyy/MM')
  const week = weekOf(dayText(now))
  const days = word === '周' ? [week[0], week[6]] : word === '日' ? [now] : []
  return days.map(day => formatDate(day, 'yyyy/MM/dd')).join('-')
}

/** The lines of text, each centred on the poster; its preview shows the same. */
export function posterLines({ type, mine, companyName, now }: PosterFacts) {
  // Only the codes 6, 4 and 2 find a ranking here. For others `word` is undefined, so the points
  // line falls back to the week while the period line stays empty.
  const word = rankingOfPoster(type)?.word
  return [
    { content: maxTextOverflow(String(mine.ranking || '--'), 5), top: 136, fontSize: 80, color: '#fff' },
    { content: `本${word ?? '周'}获取${mine.points ?? 0}积分`, top: 326, fontSize: 32, color: '#1C2946' },
    { content: periodLine(word, now), top: 384, fontSize: 24, color: '#6E788E' },
    { content: maxTextOverflow(mine.name ?? '', 26), top: 568, fontSize: 32, color: '#333' },
    { content: maxTextOverflow(companyName, 26), top: 624, fontSize: 28, color: '#666' },
    { content: `截止于\u00a0${formatDate(now, 'yyyy/MM/dd hh:mm')}`, top: 680, fontSize: 24, color: '#999' },
  ]
}

export const posterGround = { url: ground, top: 0, left: 0, width: 590, height: 498 }
export const posterOrnaments = [112, 450].map(left => ({
  url: ornament,
  top: 685,
  left,
  width: 24,
  height: 12,
}))
/**
 * `fontSize` belongs to the initial and not to the image; `initialOn` separates the two.
 */
export const personDisc = { url: disc, top: 432, left: 240, width: 120, height: 120, fontSize: 40 }
export const companyDisc = { url: disc, top: 728, left: 486, width: 80, height: 80, fontSize: 24 }

/**
 * Spreading splits by code points, so a first character made of a surrogate pair stays whole.
 */
export const initialOf = (name = ''): string => [...name][0] ?? ''

/**
 * With centred text `left` is the middle of the disc, and `top` leaves equal space above and below
 * the font size: for the person 240 + 120 / 2 = 300 and 432 + (120 - 40) / 2 = 472.
 */
function initialOn({ fontSize, ...box }: typeof personDisc, name?: string): Painting['views'] {
  const place = { left: box.left + box.width / 2, top: box.top + (box.height - fontSize) / 2 }
  return [
    { type: 'image', ...box },
    { type: 'text', content: initialOf(name), fontSize, color: '#B89797', textAlign: 'center', ...place },
  ]
}

/**
 * The white part begins at 488, above the ground's lower edge at 498, so no gap shows between
 * them; 488 + 352 reaches the poster's edge at 840. The lines' `left` of 295 is half the width.
 */
export const rankingPoster = (facts: PosterFacts): Painting => ({
  width: 590,
  height: 840,
  views: [
    { type: 'image', ...posterGround },
    { type: 'rect', background: '#fff', top: 488, left: 0, width: 590, height: 352 },
    ...posterLines(facts).map(line => ({ type: 'text', left: 295, textAlign: 'center', ...line }) as const),
    ...posterOrnaments.map(box => ({ type: 'image', ...box }) as const),
    ...initialOn(personDisc, facts.mine.name),
    ...initialOn(companyDisc, facts.companyName),
  ],
})

/*
 * Turns the rows of a target overview into drawable rings, matching them by position: the first
 * row takes the first place, whatever it measures. Each ring gets its size from the width of the
 * page and its fill from the percentage, and its texts are written out with the unit.
 */
import type { TargetSpeedItem } from '@/store/records/targets'
import { filterMoney } from '@/utils/money'
import type { RingChartInfo } from '../ring/ring'

export type TargetRing = RingChartInfo & { canvasId: string }

/** A ring is full when a target is exceeded by a fifth. */
export const correctProgress = (percent: unknown): number =>
  Math.min(((Number(percent) || 0) * 100) / 120, 100)

/** 12345 as "1.23万", smaller amounts with thousands separators. */
export function filterTotal(amount: number | string): string {
  const value = Number(amount)
  // Number drops the zeros that toFixed leaves, so 12000 gives "1.20" and then "1.2万".
  return value >= 10000 ? `${Number((value / 10000).toFixed(2))}万` : filterMoney(amount, false)
}

/**
 * In the order of the rows. The share is a radius as a part of the page's width, and usual is the
 * size in use while that width is 0.
 */
const places = [
  { canvasId: 'bill', share: 0.1466, usual: 110, bgColor: '#C9F2F6', color: '#4ED4E2' },
  { canvasId: 'sale', share: 0.1866, usual: 140, bgColor: '#FCD4C1', color: '#FF9D2E' },
  { canvasId: 'paymentCollection', share: 0.1466, usual: 110, bgColor: '#BCE6FC', color: '#20ACF5' },
]

/**
 * Rows beyond the third are dropped, and fewer rows give fewer rings. The ending Team keeps the
 * canvas ids apart when both sets are on one page.
 */
export function targetRings(rows: TargetSpeedItem[], width: number, isTeam: boolean): TargetRing[] {
  return rows.slice(0, places.length).map((row, position) => {
    const { canvasId, share, usual, bgColor, color } = places[position]!
    const size = width ? Math.ceil(share * 2 * width) : usual
    // Without this a missing unit would be written out as "undefined".
    const unit = row.unit ?? ''
    return {
      canvasId: canvasId + (isTeam ? 'Team' : ''),
      value: correctProgress(row.percent),
      progressWidth: size,
      progressHeight: size,
      borderWidth: 7,
      bgColor,
      startColor: color,
      endColor: color,
      done: `完成${filterTotal(row.total)}${unit}`,
      target: `目标${filterTotal(row.target_total)}${unit}`,
      title: row.obj_name,
    }
  })
}

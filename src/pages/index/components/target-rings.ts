import { onScopeDispose, shallowReactive } from 'vue'
import type { RingChartInfo } from '@/components/ring/ring'
import { unlessRefused, useLastWish, type Ask } from '@/flows/load'
import { getSystemInfoSync } from '@/platform/system'
import type { TargetSpeedItem } from '@/store/records/targets'
import { formatDate } from '@/utils/dates'
import { filterMoney } from '@/utils/money'

export type TargetRing = RingChartInfo & { canvasId: string }

/** A ring is full when a target is exceeded by a fifth. */
export const correctProgress = (percent: unknown): number =>
  Math.min(((Number(percent) || 0) * 100) / 120, 100)

/** 12345 as "1.23万", smaller amounts with thousands separators. */
export function filterTotal(amount: number | string): string {
  const value = Number(amount)
  return value >= 10000 ? `${Number((value / 10000).toFixed(2))}万` : filterMoney(amount, false)
}

const places = [
  { canvasId: 'bill', share: 0.1466, usual: 110, bgColor: '#C9F2F6', color: '#4ED4E2' },
  { canvasId: 'sale', share: 0.1866, usual: 140, bgColor: '#FCD4C1', color: '#FF9D2E' },
  { canvasId: 'paymentCollection', share: 0.1466, usual: 110, bgColor: '#BCE6FC', color: '#20ACF5' },
]

export function targetRings(rows: TargetSpeedItem[], width: number, isTeam: boolean): TargetRing[] {
  return rows.slice(0, places.length).map((row, position) => {
    const { canvasId, share, usual, bgColor, color } = places[position]!
    const size = width ? Math.ceil(share * 2 * width) : usual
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

/** The month's targets: those of the team, for who may see them, then the user's own. */
export function useTargetRings() {
  const lastWish = useLastWish()
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  async function list(ask: Ask, type: 1 | 2): Promise<TargetRing[] | undefined> {
    const month = formatDate(new Date(), 'yyyy-MM')
    const speeds = await unlessRefused(ask('getSpeedList', { data_type: type, stat_time: month }))
    return speeds && targetRings(speeds, getSystemInfoSync().windowWidth, type === 2)
  }

  let shown: TargetRing[][] = []
  function show(lists: TargetRing[][]): void {
    rings.lists = shown = lists
    rings.state = 'ready'
  }

  const rings = shallowReactive({
    /** Whether the user may see his team's targets; not known at first. */
    hasTeam: undefined as boolean | undefined,
    state: 'loading' as 'loading' | 'ready' | 'failed',
    lists: [] as TargetRing[][],
    /** Asks for the figures; the views that the user may see stay as they were found when they are `known`. */
    async load(known = false) {
      clearTimeout(timer)
      rings.state = 'loading'
      rings.lists = []
      const end = await lastWish(async ask => {
        if (!known || rings.hasTeam === undefined) {
          const views = await unlessRefused(ask('getPrivilegeMenu', { module_type: 'target_manage' }))
          rings.hasTeam = views?.includes('team') ?? false
        }
        const team = rings.hasTeam ? await list(ask, 2) : undefined
        const own = await list(ask, 1)
        timer = setTimeout(() => show(own ? [...(team ? [team] : []), own] : []), 1000)
      })
      if (end !== 'failed') return end
      // Without a network the last known figures come back.
      rings.lists = shown
      rings.state = 'failed'
      return end
    },
  })
  return rings
}

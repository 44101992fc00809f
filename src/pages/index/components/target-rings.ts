import { onScopeDispose, shallowReactive } from 'vue'
import { targetRings, type TargetRing } from '@/components/custom-progress/target-rings'
import { unlessRefused, useLastWish, type Ask } from '@/flows/load'
import { getSystemInfoSync } from '@/platform/system'
import { formatDate } from '@/utils/dates'
import { sendReadsOf } from '@/utils/request'

const thisMonth = () => formatDate(new Date(), 'yyyy-MM')

/** The month's targets: those of the team, for who may see them, then the user's own. */
export function useTargetRings() {
  const lastWish = useLastWish()
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Whose figures were asked for last. */
  let month: string | undefined
  onScopeDispose(() => clearTimeout(timer))

  async function list(ask: Ask, type: 1 | 2): Promise<TargetRing[] | undefined> {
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
    isOfPastMonth: () => !!month && month !== thisMonth(),
    /** Asks for the figures; the views that the user may see stay as they were found when they are `known`. */
    async load(known = false) {
      clearTimeout(timer)
      month = thisMonth()
      rings.state = 'loading'
      rings.lists = []
      const end = await lastWish(async ask => {
        if (!known || rings.hasTeam === undefined) {
          const views = await unlessRefused(ask('getPrivilegeMenu', { module_type: 'target_manage' }))
          rings.hasTeam = views?.includes('team') ?? false
        }
        // The user's own figures travel beside the team's, and are taken after them.
        if (rings.hasTeam) sendReadsOf(() => void list(ask, 1))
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

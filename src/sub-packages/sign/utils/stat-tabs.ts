import { isLeader, privilegeMenu } from '@/utils/rights'

export const teamTab = { name: '团队统计', auth: 'team' }
export const ownTab = { name: '我的统计', auth: 'person' }
type StatTab = typeof teamTab

/** The tabs for the views that the server grants, if any; of two, the team comes first. */
export function statTabs(views: readonly string[] = []): StatTab[] {
  const ordered = views.length === 2 && views[0] === 'person' ? [...views].reverse() : views
  return privilegeMenu([teamTab, ownTab], ordered, 'workon_data')
}

/** A link may ask for a tab: "0" for the team, anything else for the user's own. */
export const firstTab = (currentIndex: string): StatTab =>
  (currentIndex ? currentIndex === '0' : isLeader()) ? teamTab : ownTab

/**
 * Builds a fresh list of home tabs; news must stay second, where `useHomeTabs` writes its badge.
 */
export interface HomeTab {
  text: string
  url: string
  /** The number of unread messages. */
  badge?: string | number
}

export const homeTabs = (): HomeTab[] => [
  { text: '工作台', url: '/pages/index/workbench' },
  { text: '消息', url: '/pages/index/news', badge: '0' },
  { text: '我的', url: '/pages/index/my' },
]

import { ref } from 'vue'
import { useLastWish } from '@/flows/load'
import { onShow } from '@/platform/pages'
import { homeTabs } from './home-tabs'

/** The tabs of a tab page, with the number of unread messages read anew whenever the page shows. */
export function useHomeTabs() {
  const tabbar = ref(homeTabs())
  const lastWish = useLastWish()
  const setUnread = (count: number) => void (tabbar.value[1]!.badge = count)
  onShow(() => void lastWish(async ask => setUnread((await ask('getUnreadNum')).num)))
  return { tabbar, setUnread }
}

import { ref } from 'vue'
import { useLoad } from '@/flows/load'
import { homeTabs } from './home-tabs'

/** The tabs of a tab page, with the present number of unread messages. */
export function useHomeTabs() {
  const tabbar = ref(homeTabs())
  const unread = useLoad(async ask => void (tabbar.value[1]!.badge = (await ask('getUnreadNum')).num))
  unread.keepFresh()
  return { tabbar }
}

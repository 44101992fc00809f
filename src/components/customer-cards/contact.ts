import { showToast } from '@/platform/feedback'
import { makePhoneCall, setClipboardData } from '@/platform/share'
import type { CustomerRecord } from '@/store/records/customers'

export type ContactWay = 'call' | 'wechat'

export const copyWeChat = (wechat: string): Promise<void> =>
  setClipboardData(wechat).then(
    () => showToast('复制微信成功'),
    () => showToast('复制失败'),
  )

/** Opens the dialler, or copies the WeChat id. */
export function contactDirectly({ mobile, wechat }: CustomerRecord, way: ContactWay): void {
  if (way === 'call') makePhoneCall(mobile)
  else void copyWeChat(wechat)
}

/*
 * Gets in touch with a customer by a phone call or by copying the WeChat id.
 */
import { makePhoneCall } from '@/platform/share'
import type { CustomerRecord } from '@/store/records/customers'
import { copyText } from '@/utils/copy'

export type ContactWay = 'call' | 'wechat'

export const copyWeChat = (wechat: string): Promise<void> => copyText(wechat, '复制微信成功')

/** Opens the dialler, or copies the WeChat id. */
export function contactDirectly({ mobile, wechat }: CustomerRecord, way: ContactWay): void {
  // Whatever is not a call is copied, so a further ContactWay needs a branch of its own here.
  if (way === 'call') makePhoneCall(mobile)
  else void copyWeChat(wechat)
}

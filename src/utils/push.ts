import { isKnownPage, openPage, parseAddress, queryText, type QueryValue } from '@/platform/pages'
import { startPush, type PushMessage } from '@/platform/push'
import { getSystemInfoSync } from '@/platform/system'
import { settings } from '@/settings'
import { dispatch } from '@/store'
import { explain } from './navigation'

/** The address of the page that the extra fields of a push message name; the other fields are its query. */
export function urlCombination(extra?: Record<string, unknown>): string | false {
  if (!extra) return false
  const { page, ...query } = extra
  return `${page}?${queryText(query as Record<string, QueryValue>)}`
}

const PAUSE = 1500
/** One message opens one page, and no other follows on its heels. */
let canJumbFlag = true

async function openNamedPage({ body, activity, extra }: PushMessage): Promise<void> {
  const named = [body?.activity, activity, extra?.page && urlCombination(extra)]
  const address = named.find(url => typeof url === 'string' && isKnownPage(parseAddress(url).path))
  if (!address || !canJumbFlag) return
  canJumbFlag = false
  setTimeout(() => (canJumbFlag = true), PAUSE)
  explain(await openPage(address as string))
}

const phones = {
  android: {
    type: 1,
    appKey: settings.pushKeyAndroid,
    options: { agreement: '1', offlinetoken: '1', logcat: '1' },
  },
  ios: { type: 2, appKey: settings.pushKeyIos, options: {} },
}

/** Starts the push messages and tells the server which phone is the user's. Whatever fails here, the app goes on. */
export function upushInit(): void {
  const { platform } = getSystemInfoSync()
  if (platform === 'other') return
  const { type, appKey, options } = phones[platform]
  try {
    startPush(openNamedPage, options, ({ success, device_token: deviceToken }) => {
      if (Number(success) !== 0) return
      const binding = { appKey, deviceToken, appType: settings.platform === 1 ? 2 : 1, type }
      dispatch('bindUmengDevice', binding).catch(() => {})
    })
  } catch (error) {
    reportError(error)
  }
}

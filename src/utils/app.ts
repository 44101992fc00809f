import { reactive, watch } from 'vue'
import { prepareDialogs, showModal } from '@/platform/feedback'
import { mapSource } from '@/platform/map-source'
import { shellPages } from '@/platform/pages/shell'
import { getStorageSync } from '@/platform/storage'
import { whenIdle } from '@/platform/system'
import { applyUpdate, onUpdateReady } from '@/platform/update'
import { routeTable } from '@/page-config'
import { isProductionApi, settings } from '@/settings'
import { commit, signedIn } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { upushInit } from './push'

/** What holds for the whole app. */
export const appValues = reactive({
  /** Which build this is: 1 the maker's own, 2 the brand's. */
  platform: settings.platform,
  /** Whether the workbench has to load its target rings anew. */
  targetChartUpdate: true,
})

/** What has to be there before the first page. */
export function launch(): void {
  commit('setOfficial', isProductionApi)
  Object.assign(mapSource, { tiles: settings.mapTiles, credit: settings.mapCredit })
  if (import.meta.env.PROD) whenQuiet(followUpdates, prepareDialogs)
  restoreSignIn()
}

/** Starts the push messages, if the user has given his consent. */
export function followMessages(): void {
  if (getStorageSync('agreementFlag')) upushInit()
}

function restoreSignIn(): void {
  const text = getStorageSync<string>('loginData')
  if (!text || signedIn.value.user.id) return
  try {
    const record = JSON.parse(text) as SignInRecord | null
    if (record?.token && record.user) commit('setLoginData', record)
  } catch {
    // Without a readable record the first page sends the user to the sign-in page, or goes by the token alone.
  }
}

/** Runs once the first screen stands and the phone has nothing else to do. */
function whenQuiet(...tasks: (() => void)[]): void {
  setTimeout(() => tasks.forEach(whenIdle), 4000)
}

const isOnTabPage = () => !!routeTable.get(shellPages.stack.at(-1)?.path ?? '')?.meta.isTabBar

/** The tab pages hold nothing that the user has typed, and that a restart would lose. */
const tabPageShown = () =>
  new Promise<void>(resolve => {
    if (isOnTabPage()) resolve()
    else watch(isOnTabPage, () => resolve(), { once: true })
  })

function followUpdates(): void {
  onUpdateReady(async isNeeded => {
    if (!isNeeded) await tabPageShown()
    const content = '新版本已经准备好，是否马上重启小程序？'
    if (await showModal({ title: '更新提示', content, isAppWide: true })) applyUpdate()
  })
}

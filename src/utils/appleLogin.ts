import { showToast } from '@/platform/feedback'
import { outsideSignIn, type OutsideUser } from '@/platform/outside-sign-in'
import { getStorageSync } from '@/platform/storage'
import type { OsName } from './os-name'

interface AppleAccount {
  /** The account's id is `openId`, below iOS 13 `openid`. */
  userInfo: OutsideUser
}

/** Signs in with the Apple account of the phone; iOS below 13 has it among its older services. */
export async function appleLogin(callback: (account: AppleAccount) => void): Promise<void> {
  const osName = getStorageSync<OsName>('osName')
  const account = await (osName && Number(osName.lev) < 13 ? oldService() : provider())
  if (account) callback(account)
}

async function provider(): Promise<AppleAccount | void> {
  const phone = outsideSignIn()
  try {
    if (!phone) throw new Error('login:fail not supported')
    await phone.signIn('apple')
    return { userInfo: await phone.userInfo('apple') }
  } catch {
    showToast('登录失败')
  }
}

async function oldService(): Promise<AppleAccount | void> {
  const services = await outsideSignIn()
    ?.services?.()
    .catch(() => undefined)
  if (!services) return showToast('services授权失败')
  const apple = services.find(({ id }) => id === 'apple')
  return apple?.signIn({ scope: 'email' }).catch(() => showToast('授权失败'))
}

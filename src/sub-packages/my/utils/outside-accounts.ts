/*
 * Shows, binds and unbinds the WeChat and Apple accounts of the signed-in user. Each account is
 * one reactive object that carries its own kept record, so the same functions serve both. A
 * refresh reads the phone first and asks the server only when no bound account is kept; binding
 * and unbinding change the server first, then the shown state and the record.
 */
import { reactive } from 'vue'
import { ownData } from '@/flows/own-data'
import { showModal, showToast } from '@/platform/feedback'
import { outsideSignIn } from '@/platform/outside-sign-in'
import { getStorageSync } from '@/platform/storage'
import { settings } from '@/settings'
import { dispatch, signedIn } from '@/store'
import { appleLogin } from '@/utils/appleLogin'
import { getUserInfoData, type OutsideProof } from '@/utils/login'
import type { OsName } from '@/utils/os-name'

/** What the phone remembers of a binding; only a bound account is trusted without asking the server. */
interface Binding {
  /**
   * Unbinding leaves false here, which makes the next refresh ask the server.
   */
  status: boolean
  open_id: string
}

interface Kind {
  type: 12 | 14
  appId: string
  word: string
  kept: ReturnType<typeof ownData<Binding>>
  /** The bound account; empty when there is none. */
  openId: string
  /** Shown for a bound account; right after binding it has none yet. */
  name: string
}

const kind = (type: 12 | 14, appId: string, word: string, key: string): Kind => ({
  type,
  appId,
  word,
  kept: ownData<Binding>(key, { isPlain: true }),
  openId: '',
  name: '',
})

/** The outside accounts with which the signed-in user can sign in. */
export function useOutsideAccounts() {
  const osName = getStorageSync<OsName>('osName') || { system: '', lev: 0 }
  const isIos = osName.system === 'iOS'
  // The functions below must get this reactive object, since changes to the plain one would not
  // reach the page.
  const wechat = reactive(kind(12, settings.wechatAppId, '微信', 'getAutn')) as Kind
  const apple = reactive(kind(14, settings.appleServiceId, '苹果', 'getAppleAuthInfo')) as Kind

  async function refreshKind(kind: Kind): Promise<void> {
    const kept = kind.kept.read()
    let openId = kept?.status ? kept.open_id : ''
    if (!openId) {
      const reply = await dispatch('getAuthBinding', { appId: kind.appId, type: kind.type })
      // After a failed answer, what is shown and what is kept both stay as they were.
      if (reply?.code !== 0) return
      openId = reply.data?.open_id ?? ''
      // An account that the server doesn't know is kept with an empty `open_id`; the next refresh
      // finds no id in it and asks again.
      kind.kept.write({ status: true, open_id: openId })
    }
    kind.openId = openId
    kind.name = openId && signedIn.value.user.nickname
  }

  /** When the reply got lost, only the server knows whether the account is bound. */
  const orAskAnew = <T>(kind: Kind, answer: Promise<T>) =>
    answer.catch(async (error: unknown) => {
      // This must come before the refresh, which would otherwise take a bound account from the
      // phone and not ask.
      kind.kept.remove()
      await refreshKind(kind)
      // Throwing again stops `bind` and `unbind` before they write a success that nobody
      // confirmed.
      throw error
    })

  async function bind(kind: Kind, code: unknown): Promise<void> {
    const binding = dispatch('authBinding', { appId: kind.appId, type: kind.type, code })
    const reply = await orAskAnew(kind, binding)
    if (reply?.code !== 0) return
    kind.openId = reply.data.open_id
    kind.name = ''
    kind.kept.write({ status: true, open_id: kind.openId })
    showToast(`${kind.word}授权成功`, { icon: 'success', duration: 3000 })
  }

  return {
    wechat,
    apple,
    hasApple: isIos && settings.platform === 1,
    async refresh(): Promise<void> {
      await refreshKind(wechat)
      if (isIos) await refreshKind(apple)
    },
    async bindWechat(): Promise<void> {
      const services = await outsideSignIn()?.providers()
      if (!services?.includes('weixin')) return showToast('绑定失败')
      // The proof may also be something other than text; only a text is sent as the code.
      const take = (proof: OutsideProof) => typeof proof === 'string' && void bind(wechat, proof)
      await getUserInfoData('weixin', take, '绑定失败')
    },
    // The field with the id is spelled `openid` below system level 13 and `openId` from 13 on.
    bindApple: () =>
      appleLogin(({ userInfo }) => void bind(apple, osName.lev < 13 ? userInfo.openid : userInfo.openId)),
    async unbind(kind: Kind): Promise<void> {
      const sure = await showModal({
        title: '提示',
        content: `要解除${kind.word}账号的绑定吗，请确认`,
        isDanger: true,
      })
      if (!sure) return showToast('已取消')
      const reply = await orAskAnew(kind, dispatch('unbindAuth', { openId: kind.openId }))
      if (reply?.code !== 0) return
      // The id is cleared only now, because the request above needs it.
      kind.openId = kind.name = ''
      kind.kept.write({ status: false, open_id: '' })
      showToast(`已解除${kind.word}绑定！`, 3000)
    },
  }
}

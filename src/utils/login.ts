import { showToast } from '@/platform/feedback'
import { outsideSignIn } from '@/platform/outside-sign-in'

/** What proves to the server whose outside account it is: a code, or what the service tells of its owner. */
export type OutsideProof =
  | string
  | {
      accessToken?: string
      unionId?: string
      openId?: string
      name?: string
      photoUrl?: string
      sex?: number
    }

/** Asks the phone for the proof of a WeChat or QQ account. A phone without that service does nothing. */
export async function getUserInfoData(
  provider: 'weixin' | 'qq',
  callback: (proof: OutsideProof) => void,
  failed = '登录失败',
): Promise<void> {
  const phone = outsideSignIn()
  if (!(await phone?.providers())?.includes(provider)) return
  let proof: OutsideProof
  try {
    const { code, accessToken } = await phone!.signIn(provider, { onlyAuthorize: provider === 'weixin' })
    if (provider === 'weixin' && code) proof = code
    else {
      const {
        unionId,
        openId,
        nickName: name,
        avatarUrl: photoUrl,
        gender: sex,
      } = await phone!.userInfo(provider)
      proof = { ...(provider === 'qq' ? { accessToken } : { unionId }), openId, name, photoUrl, sex }
    }
  } catch {
    return showToast(failed)
  }
  callback(proof)
}

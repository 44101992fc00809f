import { showModal } from '@/platform/feedback'
import { restart } from '@/platform/pages'
import { getStorageSync, removeStorageSync, setStorageSync } from '@/platform/storage'

/**
 * The token that this window works with. All windows share the storage, so another one may have signed somebody else
 * in, or entered another company: then what still stands here belongs to neither.
 */
let own = ''

export function keepToken(token: string): void {
  own = token
  setStorageSync('token', token)
}

export function forgetToken(): void {
  own = ''
  removeStorageSync('token')
}

/** The call was not sent; the user has been told why, and the app begins anew. */
export class SignedInElsewhere extends Error {
  constructor() {
    super('request:fail abort')
  }
}

let isEnding = false

async function endWindow(): Promise<void> {
  if (isEnding) return
  isEnding = true
  await showModal({
    title: '需要重新打开',
    content: '登录状态已在另一个窗口改变，这里的操作没有提交。',
    confirmText: '重新打开',
    showCancel: false,
    isAppWide: true,
  })
  restart()
}

/** Whether what this window keeps on the phone still belongs to who is signed in there; else the app begins anew. */
export function isPresentWindow(): boolean {
  const isPresent = !own || own === getStorageSync('token')
  if (!isPresent) void endWindow()
  return isPresent
}

/** The token for a call that leaves now. */
export function tokenToSend(): string {
  if (!isPresentWindow()) throw new SignedInElsewhere()
  return String(getStorageSync('token'))
}

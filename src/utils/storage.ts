import { clearSavedFiles } from '@/platform/saved-files'
import * as phone from '@/platform/storage'

// Lists and modes that pages keep live under keys of their own, apart from the sign-in record. A storage that
// fails, full or forbidden, never stops a page.

const prefixed = (key: string) => `uni_${key}`

function attempt<T>(what: string, key: string, work: () => T): T | undefined {
  try {
    return work()
  } catch (error) {
    console.error(`${what}${key}出错了`, error)
    return undefined
  }
}

export function setStorage(key: string, value: unknown): void {
  const full = prefixed(key)
  attempt('设置缓存', full, () => phone.setStorageSync(full, value))
}

/** The empty text when nothing was ever written, nothing when the storage fails. */
export function getStorage(key: string): unknown {
  const full = prefixed(key)
  return attempt('获取缓存', full, () => phone.getStorageSync(full))
}

export function removeStorage(key: string): void {
  const full = prefixed(key)
  attempt('删除缓存', full, () => phone.removeStorageSync(full))
}

/** Removes everything, the sign-in record and the photos of drafts included. */
export function clearStorage(): void {
  attempt('清空缓存', '', () => phone.clearStorageSync())
  clearSavedFiles().catch(error => console.error('清空暂存文件出错了', error))
}

/** Removes everything but what the phone holds under these keys, which carry no prefix. */
export function clearStorageBut(...keys: string[]): void {
  const kept = keys.map(key => [key, phone.getStorageSync(key)] as const)
  clearStorage()
  for (const [key, value] of kept) attempt('设置缓存', key, () => phone.setStorageSync(key, value))
}

import * as phone from '@/platform/storage'
import { signedIn } from '@/store'
import { isPresentWindow } from '@/utils/sign-in-token'
import * as pages from '@/utils/storage'

interface Owned<T> {
  owner: string
  value: T
}

const owner = () => `${signedIn.value.user.id ?? ''}@${signedIn.value.user.company_id ?? ''}`

/** Keys without a prefix stand beside the sign-in record. */
const plain = {
  getStorage: phone.getStorageSync,
  setStorage: phone.setStorageSync,
  removeStorage: phone.removeStorageSync,
}

/**
 * Something kept on the phone for the signed-in user in his company: a menu, a history, a draft. Whoever else
 * signs in on this phone doesn't see it.
 */
export function ownData<T>(key: string, { isPlain = false } = {}) {
  const storage = isPlain ? plain : pages
  return {
    read(): T | undefined {
      const kept = storage.getStorage(key) as Owned<T> | '' | undefined
      return kept && kept.owner === owner() ? kept.value : undefined
    },
    write(value: T): void {
      if (isPresentWindow()) storage.setStorage(key, { owner: owner(), value } satisfies Owned<T>)
    },
    remove(): void {
      if (isPresentWindow()) storage.removeStorage(key)
    },
  }
}

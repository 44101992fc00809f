import { signedIn } from '@/store'
import { getStorage, removeStorage, setStorage } from '@/utils/storage'

interface Owned<T> {
  owner: string
  value: T
}

const owner = () => `${signedIn.value.user.id ?? ''}@${signedIn.value.user.company_id ?? ''}`

/**
 * Something kept on the phone for the signed-in user in his company: a menu, a history, a draft. Whoever else
 * signs in on this phone doesn't see it.
 */
export function ownData<T>(key: string) {
  return {
    read(): T | undefined {
      const kept = getStorage(key) as Owned<T> | '' | undefined
      return kept && kept.owner === owner() ? kept.value : undefined
    },
    write(value: T): void {
      setStorage(key, { owner: owner(), value } satisfies Owned<T>)
    },
    remove(): void {
      removeStorage(key)
    },
  }
}

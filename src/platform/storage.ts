// The phone's key-value storage. Values keep their type; a key that was never written reads as the empty text. Where the
// browser refuses its storage, or has no room left, what is written lasts as long as the app runs.

const unsaved = new Map<string, string>()

/** Browsers that block cookies throw at the mere mention of their storage. */
function stored<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(localStorage)
  } catch {
    return undefined
  }
}

const textOf = (key: string): string | null =>
  unsaved.get(key) ?? stored(storage => storage.getItem(key)) ?? null

export function getStorageSync<T = unknown>(key: string): T | '' {
  const text = textOf(key)
  if (text === null) return ''
  try {
    return JSON.parse(text) as T
  } catch {
    return ''
  }
}

export function setStorageSync(key: string, value: unknown): void {
  const text = JSON.stringify(value ?? '')
  unsaved.set(key, text)
  if (stored(storage => (storage.setItem(key, text), true))) unsaved.delete(key)
}

export function removeStorageSync(key: string): void {
  unsaved.delete(key)
  stored(storage => storage.removeItem(key))
}

export function clearStorageSync(): void {
  unsaved.clear()
  stored(storage => storage.clear())
}

/** Rejects when there is nothing under the key. */
export async function getStorage<T = unknown>(key: string): Promise<T> {
  if (textOf(key) === null) throw new Error('getStorage:fail data not found')
  return getStorageSync<T>(key) as T
}

export async function setStorage(key: string, value: unknown): Promise<void> {
  setStorageSync(key, value)
}

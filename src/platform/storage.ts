// The phone's key-value storage. Values keep their type; a key that was never written reads as the empty text.

export function getStorageSync<T = unknown>(key: string): T | '' {
  const text = localStorage.getItem(key)
  if (text === null) return ''
  try {
    return JSON.parse(text) as T
  } catch {
    return ''
  }
}

export function setStorageSync(key: string, value: unknown): void {
  localStorage.setItem(key, JSON.stringify(value ?? ''))
}

export function removeStorageSync(key: string): void {
  localStorage.removeItem(key)
}

export function clearStorageSync(): void {
  localStorage.clear()
}

/** Rejects when there is nothing under the key. */
export async function getStorage<T = unknown>(key: string): Promise<T> {
  if (localStorage.getItem(key) === null) throw new Error('getStorage:fail data not found')
  return getStorageSync<T>(key) as T
}

export async function setStorage(key: string, value: unknown): Promise<void> {
  setStorageSync(key, value)
}

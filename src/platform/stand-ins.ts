// What the app and its libraries use, and Chromium 92 or iOS 15.4 don't have yet. The types know nothing else that is
// newer than these.

declare global {
  interface ObjectConstructor {
    hasOwn(object: object, key: PropertyKey): boolean
  }
  interface Array<T> {
    findLast(is: (item: T, index: number, all: T[]) => unknown): T | undefined
    findLastIndex(is: (item: T, index: number, all: T[]) => unknown): number
  }
}

const standIn = (owner: object, name: string, value: unknown) =>
  name in owner || Object.defineProperty(owner, name, { value, writable: true, configurable: true })

standIn(Object, 'hasOwn', (object: object, key: PropertyKey) =>
  Object.prototype.hasOwnProperty.call(object, key),
)
standIn(Array.prototype, 'findLastIndex', function <
  T,
>(this: T[], is: (item: T, index: number, all: T[]) => unknown) {
  let index = this.length - 1
  while (index >= 0 && !is(this[index]!, index, this)) index--
  return index
})
standIn(Array.prototype, 'findLast', function <
  T,
>(this: T[], is: (item: T, index: number, all: T[]) => unknown) {
  return this[this.findLastIndex(is)]
})
standIn(AbortSignal, 'timeout', (delay: number) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), delay)
  return controller.signal
})
standIn(globalThis, 'reportError', (error: unknown) =>
  setTimeout(() => {
    throw error
  }),
)

export {}

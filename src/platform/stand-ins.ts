// What the app and its libraries use, and Chromium 92 or iOS 15.4 don't have yet. The types know no other method that
// is newer than these phones.

type Test<T> = (item: T, index: number, all: T[]) => unknown

declare global {
  interface ObjectConstructor {
    hasOwn(object: object, key: PropertyKey): boolean
  }
  interface Array<T> {
    findLast(test: Test<T>): T | undefined
    findLastIndex(test: Test<T>): number
  }
}

function standIn(owner: object, name: string, value: unknown): void {
  // `in` also sees inherited names, so a method that the browser has is left alone. Defined this
  // way, the new one isn't enumerable: a for-in loop over an array doesn't meet it.
  if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

function findLastIndex<T>(this: T[], test: Test<T>): number {
  let index = this.length - 1
  // An empty array starts at -1 and calls no test; [1, 2, 3] with a test for less than 3 stops at
  // index 1.
  while (index >= 0 && !test(this[index]!, index, this)) index--
  return index
}

function findLast<T>(this: T[], test: Test<T>): T | undefined {
  // Without a match this reads index -1, which gives undefined.
  return this[this.findLastIndex(test)]
}

function hasOwn(object: object, key: PropertyKey): boolean {
  return Object.prototype.hasOwnProperty.call(object, key)
}

function timeout(delay: number): AbortSignal {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), delay)
  return controller.signal
}

function reportError(error: unknown): void {
  // Thrown from a timer, the error surfaces as uncaught while the caller goes on.
  setTimeout(() => {
    throw error
  })
}

standIn(Array.prototype, 'findLastIndex', findLastIndex)
standIn(Array.prototype, 'findLast', findLast)
standIn(Object, 'hasOwn', hasOwn)
standIn(AbortSignal, 'timeout', timeout)
standIn(globalThis, 'reportError', reportError)

export {}

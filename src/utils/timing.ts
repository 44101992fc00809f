type Timer = ReturnType<typeof setTimeout>

/** Of a burst of calls only the last one runs, this many ms after it. */
export function debounce<A extends unknown[]>(run: (...given: A) => unknown, wait = 3000) {
  let timer: Timer | undefined
  return (...given: A): void => {
    clearTimeout(timer)
    timer = setTimeout(() => run(...given), wait)
  }
}

/** Of a burst of calls the first one runs at once and the last one this many ms after it. */
export function debounceFun<A extends unknown[]>(run: (...given: A) => unknown, wait: number) {
  let timer: Timer | undefined
  return (...given: A): void => {
    const isFirst = timer === undefined
    clearTimeout(timer)
    if (isFirst) run(...given)
    timer = setTimeout(() => {
      timer = undefined
      if (!isFirst) run(...given)
    }, wait)
  }
}

/** Runs at most once in `mustRun` ms while calls keep coming, and once more `wait` ms after the last one. */
export function throttle<A extends unknown[]>(run: (...given: A) => unknown, wait = 100, mustRun = 200) {
  let timer: Timer | undefined
  let lastRun = Date.now()
  return (...given: A): void => {
    clearTimeout(timer)
    if (Date.now() - lastRun >= mustRun) {
      lastRun = Date.now()
      run(...given)
    } else timer = setTimeout(() => run(...given), wait)
  }
}

export const pause = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

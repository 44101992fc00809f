/** Lets the first tap through and ignores those of the following second. */
export function onceASecond<Given extends unknown[]>(run: (...given: Given) => void) {
  let free = 0
  return (...given: Given): void => {
    if (performance.now() < free) return
    free = performance.now() + 1000
    run(...given)
  }
}

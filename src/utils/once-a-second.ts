/** Lets the first tap through and ignores those of the following second. */
export function onceASecond(run: () => void): () => void {
  let free = 0
  return () => {
    if (performance.now() < free) return
    free = performance.now() + 1000
    run()
  }
}

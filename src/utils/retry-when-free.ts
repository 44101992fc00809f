import { traceCalls, whenFree, type CallTrace } from './request'

/** A path that was busy; not one that the same function's other call to it has kept busy. */
const busyPath = (calls: CallTrace[]) =>
  calls.find(
    call =>
      call.outcome === 'dropped' &&
      !calls.some(other => other.path === call.path && other.outcome !== 'dropped'),
  )?.path

/**
 * Makes a call that was dropped, because its path was busy, again as soon as the path is free. After every wait
 * `throwIfUnwanted` may throw to give up.
 */
export async function retryWhenFree<T>(call: () => Promise<T>, throwIfUnwanted = () => {}): Promise<T> {
  for (;;) {
    const { answer: pending, calls } = traceCalls(call)
    const answer = await pending
    throwIfUnwanted()
    const busy = busyPath(calls)
    if (!busy) return answer
    await whenFree(busy)
    throwIfUnwanted()
  }
}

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
 * `goOn` may throw to give up.
 */
export async function insist<T>(call: () => Promise<T>, goOn = () => {}): Promise<T> {
  for (;;) {
    const { answer, calls } = traceCalls(call)
    const given = await answer
    goOn()
    const busy = busyPath(calls)
    if (!busy) return given
    await whenFree(busy)
    goOn()
  }
}

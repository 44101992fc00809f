import { shallowReactive } from 'vue'
import { isSame } from '@/utils/merge'
import { askToTheEnd, failureOf, type Ask } from './ask'
import { useLastWish, type LoadState } from './load'

interface SaverSource<T> {
  read: (ask: Ask) => Promise<T>
  /** Sends a state; `saved` is the one that the server holds. */
  send: (value: T, saved: T) => Promise<unknown>
}

export interface Saver<T> {
  state: LoadState
  /** What the user sees: nothing until it has been loaded. It is replaced, never changed in place. */
  value: T | undefined
  load(): Promise<boolean>
  /** Shows a new state at once and saves it. Answers false when it went back, or nothing has been loaded yet. */
  change(value: T): Promise<boolean>
}

/**
 * Switches or an ordering that are saved as they are changed. The latest state is sent when the path is free; what
 * the server doesn't take goes back on the screen.
 */
export function useSaver<T>({ read, send }: SaverSource<T>): Saver<T> {
  const lastWish = useLastWish()
  let saved: T
  let saving: Promise<boolean> | undefined
  let changes = 0

  async function saveLatest(): Promise<boolean> {
    let isTaken = true
    while (!isSame(saver.value, saved)) {
      let sent = saver.value as T
      try {
        await askToTheEnd(() => send((sent = saver.value as T), saved))
        saved = sent
        isTaken = true
      } catch (error) {
        isTaken = false
        // A state that the user has set since then gets a try of its own.
        if (saver.value === sent) saver.value = saved
        // It may have arrived although the answer was lost.
        if (failureOf(error) === 'failed') void saver.load()
      }
    }
    saving = undefined
    return isTaken
  }

  const saver: Saver<T> = shallowReactive({
    state: 'loading',
    value: undefined,
    async load() {
      if (saver.value === undefined) saver.state = 'loading'
      const end = await lastWish(async ask => {
        if (saving) await saving
        const changesBefore = changes
        const value = await read(ask)
        // The reply may be older than what the user has changed meanwhile.
        if (changes !== changesBefore) return
        saver.value = saved = value ?? (undefined as T)
        saver.state = saved === undefined || isSame(saved, []) ? 'empty' : 'ready'
      })
      if (end && end !== 'done' && saver.value === undefined) saver.state = end
      return end === 'done'
    },
    async change(value: T) {
      if (saver.value === undefined) return false
      changes++
      if (!saving && isSame(value, saved)) return true
      saver.value = value
      return (saving ??= saveLatest())
    },
  })
  return saver
}

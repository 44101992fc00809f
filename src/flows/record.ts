import { reactive, watch } from 'vue'
import { writesUnderWay } from '@/platform/http'
import { layOver } from '@/utils/merge'
import { askToTheEnd, type Ask } from './ask'
import { useLoad, type LoadState } from './load'

export interface RecordForm<T extends object> {
  state: LoadState
  /** What the user sees and changes. */
  form: T
  /** What the server held when the record was loaded; nothing for a new one. */
  saved: T | undefined
  /** Whether the form may be saved: a record that is edited must have been loaded first. */
  ready: boolean
  load(): Promise<boolean>
  /**
   * The whole record as a save sends it: a stored one is read again, and what the user has changed laid over it, so
   * that nobody's work is written over with old data. It fails like the save itself.
   */
  toSave(): Promise<T>
}

/**
 * A form for a new record, or for one that `read` brings from the server: nothing when it is gone. `read` runs again
 * before a save, so it only reads; what follows on a load comes after `load()`.
 */
export function useRecord<T extends object>(
  blank: () => T,
  read?: (ask: Ask) => Promise<T | undefined>,
): RecordForm<T> {
  const loaded = read && useLoad(read, () => false)
  const formOf = (data: T): T => ({ ...blank(), ...(JSON.parse(JSON.stringify(data)) as T) })
  let before: T
  const record = reactive({
    state: read ? 'loading' : 'ready',
    form: blank(),
    saved: undefined,
    ready: !read,
    load: () => loaded?.load() ?? Promise.resolve(true),
    async toSave() {
      if (!read || !record.saved) return record.form
      // One of them may be an earlier save of this record.
      await Promise.allSettled(writesUnderWay)
      const now = await read(askToTheEnd)
      return now ? layOver(record.form, before, formOf(now)) : record.form
    },
  }) as RecordForm<T>
  if (loaded) {
    watch(
      () => loaded.state,
      state => {
        record.state = state
        record.ready = state === 'ready'
      },
      { flush: 'sync' },
    )
    watch(
      () => loaded.data,
      data => {
        if (!data) return
        record.saved = data
        record.form = formOf(data)
        before = formOf(data)
      },
      { flush: 'sync' },
    )
  }
  return record
}

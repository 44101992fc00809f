import { reactive, watch } from 'vue'
import { useLoad, type Ask, type LoadState } from './load'

export interface RecordForm<T extends object> {
  state: LoadState
  /** What the user sees and changes. */
  form: T
  /** What the server holds; nothing for a new record. */
  saved: T | undefined
  /** Whether the form may be saved: a record that is edited must have been loaded first. */
  ready: boolean
  load(): Promise<boolean>
}

/** A form for a new record, or for one that `read` brings from the server. */
export function useRecord<T extends object>(blank: () => T, read?: (ask: Ask) => Promise<T>): RecordForm<T> {
  const loaded = read && useLoad(read, () => false)
  const record = reactive({
    state: read ? 'loading' : 'ready',
    form: blank(),
    saved: undefined,
    ready: !read,
    load: () => loaded?.load() ?? Promise.resolve(true),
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
        record.form = { ...blank(), ...(JSON.parse(JSON.stringify(data)) as T) }
      },
      { flush: 'sync' },
    )
  }
  return record
}

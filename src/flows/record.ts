import { reactive, watch } from 'vue'
import { takeChanges } from '@/utils/changes'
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
  /**
   * What a save sends of the fields that `toFields` makes of the form: all of a new record, of a stored one only what
   * the user has changed. The rest may have been changed by others since it was loaded.
   */
  changes<F extends object>(toFields: (form: T) => F): Partial<F>
}

/** A form for a new record, or for one that `read` brings from the server: nothing when it is gone. */
export function useRecord<T extends object>(
  blank: () => T,
  read?: (ask: Ask) => Promise<T | undefined>,
): RecordForm<T> {
  const loaded = read && useLoad(read, () => false)
  const formOf = (data: T): T => ({ ...blank(), ...(JSON.parse(JSON.stringify(data)) as T) })
  let before: object | undefined
  const record = reactive({
    state: read ? 'loading' : 'ready',
    form: blank(),
    saved: undefined,
    ready: !read,
    load: () => loaded?.load() ?? Promise.resolve(true),
    changes(toFields: (form: T) => object) {
      before ??= record.saved ? toFields(formOf(record.saved)) : {}
      return takeChanges(toFields(record.form), before)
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
        before = undefined
      },
      { flush: 'sync' },
    )
  }
  return record
}

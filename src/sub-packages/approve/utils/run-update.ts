import { reactive } from 'vue'
import { dispatch, type ActionPayload } from '@/store'
import type { Entry } from '@/utils/entry'
import { retryWhenFree } from '@/utils/retry-when-free'

type RunChange = NonNullable<ActionPayload<'updateStatus'>[0]> & { id: number }

const updatingIds = reactive(new Set<number>())

/** Whether a change of the run is still on its way; the page that sent it may have been closed since. */
export const isBeingUpdated = (runId: number): boolean => updatingIds.has(runId)

/**
 * Decides or revokes a run, and answers whether the server took it. On a slow network the user is at the next run
 * before the last one is answered, so a change waits for its turn instead of being dropped.
 */
export async function updateRun(change: RunChange, entry: Entry): Promise<boolean> {
  updatingIds.add(change.id)
  try {
    return (await retryWhenFree(() => dispatch('updateStatus', change, entry)))?.code === 0
  } finally {
    updatingIds.delete(change.id)
  }
}

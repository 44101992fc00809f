import { emit, on } from '@/platform/events'
import { onShow, usePage } from '@/platform/pages'

const CHANGED = 'contractChanged'

/** Around a call that changes a contract or what is owed on it. One whose reply is lost may have been booked too. */
export const changingContract = <T>(call: Promise<T>): Promise<T> => call.finally(() => emit(CHANGED))

/**
 * For a list of contracts: reloads when it next shows. Unlike a marker this reaches every list of the stack, and one
 * that the user went back to before the reply came.
 */
export function onContractChanged(reload: () => unknown): void {
  const page = usePage()
  let isOutdated = false
  function catchUp(): void {
    if (!isOutdated || !page?.onTop.value) return
    isOutdated = false
    reload()
  }
  onShow(catchUp)
  on(CHANGED, () => {
    isOutdated = true
    catchUp()
  })
}

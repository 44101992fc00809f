import { shallowReactive } from 'vue'
import { NetworkFailure, type ApiReply } from '@/utils/request'

interface QueueEnds {
  send(lines: { cart_id: number; goods_count: number }[]): Promise<ApiReply<unknown> | null | undefined>
  /** The quantities that were refused are forgotten by then. */
  onRefused(): void
}

interface Change {
  count: number
  isSaved: boolean
}

const QUIET_MS = 800

/** The quantities changed in the cart. Each is kept, and sent again, until the server has answered it. */
export function createQuantityQueue({ send, onRefused }: QueueEnds) {
  const changes = shallowReactive(new Map<number, Change>())
  const changesWhere = (isSaved: boolean) => [...changes].filter(([, change]) => change.isSaved === isSaved)
  let timer: ReturnType<typeof setTimeout> | undefined
  let sending: Promise<boolean> | undefined

  function dropUnlessChangedAgain(dropped: [number, Change][]): void {
    for (const [cartId, change] of dropped) if (changes.get(cartId) === change) changes.delete(cartId)
  }

  async function sendUnsaved(): Promise<boolean> {
    // The server refuses a call as a whole, so after a refusal each line goes alone.
    let most = Infinity
    let isRefused = false
    for (let unsaved = changesWhere(false); unsaved.length; unsaved = changesWhere(false).slice(0, most)) {
      const reply = await send(unsaved.map(([cart_id, { count }]) => ({ cart_id, goods_count: count })))
      if (!reply) return false
      if (reply.code === 0) for (const [, change] of unsaved) change.isSaved = true
      else if (unsaved.length > 1) most = 1
      else {
        dropUnlessChangedAgain(unsaved)
        onRefused()
        isRefused = true
      }
    }
    return !isRefused
  }

  /** Sends what waits; answers whether the server now holds every quantity on the screen. */
  function flush(): Promise<boolean> {
    clearTimeout(timer)
    return (sending ??= sendUnsaved()
      .catch(error => {
        if (error instanceof NetworkFailure) return false
        throw error
      })
      .finally(() => (sending = undefined)))
  }

  return {
    flush,
    countOf: (cartId: number) => changes.get(cartId)?.count,
    change(cartId: number, count: number): void {
      changes.set(cartId, { count, isSaved: false })
      clearTimeout(timer)
      timer = setTimeout(flush, QUIET_MS)
    },
    forget: (cartIds: readonly number[]) => cartIds.forEach(cartId => changes.delete(cartId)),
    /** Reads the cart once the changes are sent. Those made meanwhile are newer than its reply, and stay. */
    async readAfterSending<Cart>(read: () => Promise<Cart>): Promise<Cart> {
      await flush()
      const saved = changesWhere(true)
      const cart = await read()
      dropUnlessChangedAgain(saved)
      return cart
    },
  }
}

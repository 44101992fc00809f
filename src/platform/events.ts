import { hasInjectionContext } from 'vue'
import { usePage } from './pages/page'
import { shellPages } from './pages/shell'

// Messages between pages that don't know each other, by name. A subscription ends with the page that made it.

type Listener<T = unknown> = (data: T) => void

interface Subscription {
  name: string
  listener: Listener
  isOnce: boolean
  end(): void
}

const subscriptions = new Set<Subscription>()
const subscribedTo = (name: string) => [...subscriptions].filter(entry => entry.name === name)

function subscribe(name: string, listener: Listener, isOnce: boolean): void {
  // Outside a component's setup it is a tap that subscribes, and taps reach the top page only.
  const page = hasInjectionContext() ? usePage() : shellPages.stack.at(-1)
  const subscription: Subscription = {
    name,
    listener,
    isOnce,
    end() {
      subscriptions.delete(subscription)
      page?.listeners.unload.delete(subscription.end)
    },
  }
  subscriptions.add(subscription)
  page?.listeners.unload.add(subscription.end)
}

export const on = <T>(name: string, listener: Listener<T>) => subscribe(name, listener as Listener, false)

/** Listens for the next message only. */
export const once = <T>(name: string, listener: Listener<T>) => subscribe(name, listener as Listener, true)

/** Stops one listener, or all listeners of a name. */
export function off<T>(name: string, listener?: Listener<T>): void {
  for (const entry of subscribedTo(name)) if (!listener || entry.listener === listener) entry.end()
}

export const hasListener = (name: string): boolean => subscribedTo(name).length > 0

export function emit(name: string, data?: unknown): void {
  for (const entry of subscribedTo(name)) {
    if (entry.isOnce) entry.end()
    entry.listener(data)
  }
}

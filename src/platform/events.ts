// Messages between pages that don't know each other, by name.

type Listener<T = unknown> = (data: T) => void

const listeners = new Map<string, Set<Listener>>()

export function on<T>(name: string, listener: Listener<T>): void {
  const known = listeners.get(name) ?? new Set()
  listeners.set(name, known.add(listener as Listener))
}

/** Listens for the next message only. */
export function once<T>(name: string, listener: Listener<T>): void {
  on<T>(name, function told(data) {
    off(name, told)
    listener(data)
  })
}

/** Stops one listener, or all listeners of a name. */
export function off<T>(name: string, listener?: Listener<T>): void {
  if (listener) listeners.get(name)?.delete(listener as Listener)
  else listeners.delete(name)
}

export function emit(name: string, data?: unknown): void {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(data)
}

import { onShow } from '@/platform/pages'
import { commit, state } from '@/store'

/** What forms leave in the store after a save, and how it is taken away. */
const markers = {
  clientStatus: [() => state.client.clientStatus === 'add', 'clearClientStatus'],
  contract: [() => state.contract.listStatContract === 'contract', 'clearListStatContract'],
  collection: [() => state.contract.listStatContract === 'collection', 'clearListStatContract'],
} as const

/** For a list that reloads only after a save: runs when the page shows and finds the marker, and clears it. */
export function onStatusMarker(name: keyof typeof markers, listener: (isFirstShow: boolean) => void): void {
  const [isSet, clear] = markers[name]
  let shows = 0
  onShow(() => {
    shows++
    if (!isSet()) return
    commit(clear)
    listener(shows === 1)
  })
}

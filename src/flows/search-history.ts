import { shallowReactive } from 'vue'
import { onEnter } from '@/platform/pages'
import { ownData } from './own-data'

const RECENT_COUNT = 10

/**
 * What the user has searched for on a page, kept under a key. With `newestFirst` it holds the last ten texts, and a
 * long press removes one; with `oldestFirst` it holds all, each at the place that it first got.
 */
export function useSearchHistory(key: string, order: 'newestFirst' | 'oldestFirst') {
  const kept = ownData<unknown>(key)

  function read(): string[] {
    const texts = kept.read()
    return Array.isArray(texts) ? texts.filter(text => typeof text === 'string') : []
  }

  function keep(texts: string[]): void {
    view.list = texts
    kept.write(texts)
  }

  const without = (text: string) => view.list.filter(other => other !== text)

  const view = shallowReactive({
    list: read(),
    onClear: () => keep([]),
    onRemove(text: string): void {
      if (order === 'newestFirst') keep(without(text))
    },
  })
  // Another page with the same history may have been open over this one.
  onEnter(() => void (view.list = read()))

  return {
    /** What `search-history` is bound to. */
    view,
    /** Notes a search, typed or tapped in the history. */
    add(text: string): void {
      if (!text.trim()) return
      if (order === 'newestFirst') keep([text, ...without(text)].slice(0, RECENT_COUNT))
      else keep(view.list.includes(text) ? view.list : [...view.list, text])
    },
    /** Brings forward what equals the typed text, begins with it, or holds it. The next search keeps that order. */
    rankBy(typed: string): void {
      const rank = (text: string) =>
        text === typed ? 0 : text.startsWith(typed) ? 1 : text.includes(typed) ? 2 : 3
      view.list = [...view.list].sort((one, other) => rank(one) - rank(other))
    },
  }
}

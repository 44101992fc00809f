/*
 * Starts two waits on one page before either list has come, and expects the first to answer false.
 */
import { expect, test } from 'vitest'
import { useChoicesWait } from './choices'
import { openTestPage, settled } from './test-page'

test('of two rows that were tapped before their list came, only the last one opens', async () => {
  const [waitFor] = openTestPage(useChoicesWait)
  expect(await Promise.all([waitFor(settled()), waitFor(settled())])).toEqual([false, true])
})

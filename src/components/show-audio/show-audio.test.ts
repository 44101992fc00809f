/*
 * Checks the clock text and the rule that one recording plays at a time across separately mounted
 * components. `show` mounts one with a fake player and a fake page, and hands out the player's
 * event callbacks so that a test can report loading, ending or failure itself.
 */
import { createApp, nextTick, shallowRef } from 'vue'
import { expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { createAudio, type AudioEvents } from '@/platform/media'
import { pageKey, type Page } from '@/platform/pages/page'
import { clockText } from './clock-text'
import ShowAudio from './show-audio.vue'

vi.mock('@/platform/feedback')
vi.mock('@/platform/media')

function show() {
  // Filled when the component creates its player, which must happen during mounting: the object
  // returned below takes the value it has then.
  let told: AudioEvents = {}
  const player = { currentTime: 0, duration: 187, play: vi.fn(), pause: vi.fn(), destroy: vi.fn() }
  vi.mocked(createAudio).mockImplementation((_, events = {}) => {
    told = events
    return player
  })
  const place = document.createElement('div')
  const app = createApp(ShowAudio, { url: '/call.mp3' })
  const onTop = shallowRef(true)
  app.provide(pageKey, { onTop } as Page).mount(place)
  return { app, onTop, player, told, tap: () => place.querySelector('button')!.click(), place }
}

test('the length of a recording', async () => {
  expect([0, 59.9, 187, 3600].map(clockText)).toEqual(['00:00:00', '00:00:59', '00:03:07', '01:00:00'])
  const { told, place } = show()
  told.ready?.()
  await nextTick()
  expect(place.textContent).toBe('00:03:07')
})

test('one recording plays at a time, until it is paused, has ended, fails or its page closes', () => {
  const [first, second] = [show(), show()]
  // Unmounting comes last because the first recording is tapped again in each round.
  const ends = [
    () => first.tap(),
    () => first.told.ended?.(),
    () => first.told.failed?.(),
    () => first.app.unmount(),
  ]
  for (const end of ends) {
    first.tap()
    // The second one played in the round before, and that call must not count here.
    second.player.play.mockClear()
    second.tap()
    expect(showToast).toHaveBeenLastCalledWith('请先暂停其他音频播放')
    // One that can't be loaded doesn't free the way for others.
    second.told.failed?.()
    second.tap()
    expect(second.player.play).not.toHaveBeenCalled()
    end()
    second.tap()
    expect(second.player.play).toHaveBeenCalledOnce()
    // Pauses the second recording, so that the first can start in the next round and nothing is
    // left playing for the next test.
    second.tap()
  }
})

test('a recording stops under another page, where the next one can play', async () => {
  const [covered, next] = [show(), show()]
  covered.tap()
  covered.onTop.value = false
  await nextTick()
  expect(covered.player.pause).toHaveBeenCalled()
  next.tap()
  expect(next.player.play).toHaveBeenCalled()
})

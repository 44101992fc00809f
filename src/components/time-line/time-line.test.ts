import { createApp, h, nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { openLocation } from '@/platform/location'
import { previewImages } from '@/platform/media'
import { logDays, type TimelineEntry } from './time-line'
import TimeLine from './time-line.vue'

vi.mock('@/platform/location', () => ({ openLocation: vi.fn() }))
vi.mock('@/platform/media', async original => ({
  ...(await original<typeof import('@/platform/media')>()),
  previewImages: vi.fn(),
}))
beforeEach(() => vi.clearAllMocks())

function show(entries: TimelineEntry[], props: Record<string, unknown> = {}) {
  const host = document.createElement('div')
  const list = [{ createdDay: '26', createdMonth: '12', list: entries }]
  createApp(() => h(TimeLine, { list, ...props })).mount(host)
  const all = (selector: string) => [...host.querySelectorAll<HTMLElement>(selector)]
  return { all, texts: (selector: string) => all(selector).map(found => found.textContent!.trim()) }
}

test('texts from 42 characters on are folded, and one is open at a time', async () => {
  const { all, texts } = show([41, 42, 60].map(length => ({ id: length, content: '长'.repeat(length) })))
  expect(texts('.fold')).toEqual(['展开', '展开'])
  expect(all('.folded')).toHaveLength(2)
  for (const [tapped, shown] of [
    [0, ['收起', '展开']],
    [1, ['展开', '收起']],
    [1, ['展开', '展开']],
  ] as const) {
    all('.fold')[tapped]!.click()
    await nextTick()
    expect(texts('.fold')).toEqual(shown)
  }
})

test('the files of a call are recordings, those of others pictures', () => {
  const file_urls = ['/a', '/b']
  const entries = [
    { id: 1, type: 2, creator: '李二', file_urls },
    { id: 2, type: 1, creator: '李二', file_urls },
  ]
  const onPreview = vi.fn()
  const { all, texts } = show(entries, { isfollowlist: true, onPreview })
  expect(all('.c-show-audio')).toHaveLength(2)
  expect(all('img')).toHaveLength(2)
  expect(texts('header div')).toEqual(['李二呼出', '李二'])
  all('.pictures button')[1]!.click()
  expect(previewImages).toHaveBeenCalledExactlyOnceWith(file_urls, 1)
  expect(onPreview).toHaveBeenCalledOnce()
  expect(show(entries).texts('header div')).toEqual(['李二', '李二'])
})

test('two quick taps on a place open the map once', () => {
  const { all } = show([{ id: 1, location: '旗舰店', longitude: '121.5', latitude: '31.2' }])
  all('.place')[0]!.click()
  all('.place')[0]!.click()
  expect(openLocation).toHaveBeenCalledExactlyOnceWith({
    longitude: 121.5,
    latitude: 31.2,
    address: '旗舰店',
  })
})

test('a log without lines may come as nothing', () => {
  expect(logDays(undefined)).toEqual([])
})

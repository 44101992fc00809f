/*
 * Covers the phrase helpers on their own, then the text area that uses them. `show` mounts the
 * component, records its two kinds of event in one list so that their order can be checked, and
 * returns a `type` helper that replaces the whole text as an input would.
 */
import { createApp, h, nextTick, ref, shallowReactive } from 'vue'
import { describe, expect, it, vi } from 'vitest'
import { edited, markedTag, withoutPhrase } from './phrase'
import Textarea from './textarea.vue'

/**
 * Exactly as long as the limit, so whatever follows it is cut; the phrase in front doesn't count.
 */
const words = 'x'.repeat(200)

describe('a phrase in front of a text', () => {
  // An edit into the phrase removes what is left of it: "#到 " consists of signs of the phrase and
  // goes, while "#3楼 " contains others and stays as the user's text.
  it.each([
    { typed: '#到店 看中岩板', text: '#到店 看中岩板', prefix: '#到店 ' },
    { typed: '#到店看中岩板', text: '看中岩板', prefix: '' },
    { typed: '#到店看中 两块岩板', text: '看中 两块岩板', prefix: '' },
    { typed: '#到 看中岩板', text: '看中岩板', prefix: '' },
    { typed: '今天#到店 看中岩板', text: '今天看中岩板', prefix: '' },
    { typed: '去了3#楼 502量房', text: '去了3#楼 502量房', prefix: '' },
    { typed: '#3楼 502量房', text: '#3楼 502量房', prefix: '' },
    { typed: '', text: '', prefix: '' },
    { typed: `#到店 ${words}yy`, text: `#到店 ${words}`, prefix: '#到店 ' },
  ])('$typed', ({ typed, text, prefix }) => expect(edited(typed, '#到店 ')).toEqual({ text, prefix }))

  // Just the chosen phrase comes off; without a chosen name, a text that begins with "#" is kept
  // whole.
  it.each([
    ['#到店 #3楼 502', '到店', '#3楼 502'],
    ['#3楼 502', undefined, '#3楼 502'],
  ])('is told apart from the text in "%s"', (text, name, words) =>
    expect(withoutPhrase(text, name)).toBe(words),
  )

  it('marks the last tag of its name', () => {
    const tags = ['到店', '量房', '到店'].map(name => ({ name }))
    expect(['#到店 a', '#量房 ', '量房', '#报价 '].map(text => markedTag(text, tags))).toEqual([2, 1, -1, -1])
  })
})

function show(given: Record<string, unknown>) {
  const events: unknown[][] = []
  const props = shallowReactive<Record<string, unknown>>({
    ...given,
    onTextarea: (text: string) => events.push(['textarea', text]),
    onTagIndex: (tag: { name?: string }) => events.push(['tagIndex', tag.name]),
  })
  const area = ref()
  const host = document.createElement('div')
  createApp(() => h(Textarea as never, { ref: area, ...props })).mount(host)
  const box = host.querySelector('textarea')!
  const type = async (text: string) => {
    box.value = text
    box.dispatchEvent(new Event('input'))
    await nextTick()
  }
  return { props, events, area, host, box, type }
}

it('tells the phrase and the text apart', async () => {
  const { events, host, box, type } = show({ showTag: true, tagList: [{ name: 'A' }, { name: 'B' }] })
  expect(box.value).toBe('#A ')
  await type('#A words')
  host.querySelectorAll('button')[1]!.click()
  await nextTick()
  expect(box.value).toBe('#B words')
  // The counter leaves out the phrase "#B " and counts the five letters of "words".
  expect(host.querySelector('small')!.textContent).toBe('5/200')
  // Without its space the phrase is broken, so it disappears from the text and its tag is no
  // longer chosen.
  await type('#Bwords')
  expect(box.value).toBe('words')
  expect(host.querySelector('.chosen')).toBeNull()
  // Choosing a tag sends no text event although the box changes. When the phrase is broken, the
  // lost tag is told before the text.
  expect(events).toEqual([
    ['tagIndex', 'A'],
    ['textarea', '#A words'],
    ['tagIndex', 'B'],
    ['tagIndex', undefined],
    ['textarea', 'words'],
  ])
})

it('starts with a stored remark, and keeps what was typed when the page is drawn again', async () => {
  const { props, box, type, host } = show({ tagList: [{ name: 'stored' }] })
  expect([box.value, host.querySelector('button')]).toEqual(['stored', null])
  await type('new')
  // An equal list in a new array, as a redraw of the page passes it, must not reset the box.
  props.tagList = [{ name: 'stored' }]
  await nextTick()
  expect(box.value).toBe('new')
})

it('fills in a text that the page has loaded, without an event', async () => {
  // Passes over a delay of up to 500 ms in the filling without a real wait.
  vi.useFakeTimers()
  const { area, box, events } = show({})
  area.value.setTextarea('loaded')
  vi.advanceTimersByTime(500)
  vi.useRealTimers()
  await nextTick()
  expect([box.value, events]).toEqual(['loaded', []])
})

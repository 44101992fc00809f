/*
 * Checks the breaking of texts, and the reports of the poster component over a series of drawings.
 * Canvas export and picture loading are mocked, and the drawing context is a small stand-alone
 * object, so no real canvas is needed. Drawing runs on after a new description is set, which is
 * why the reports are waited for.
 */
import { createApp, h, nextTick, shallowRef } from 'vue'
import { expect, test, vi } from 'vitest'
import { exportCanvas, loadPicture } from '@/platform/canvas'
import { linesOf, type Painting } from './painting'
import Poster from './poster-canvas.vue'

vi.mock('@/platform/canvas', () => ({ exportCanvas: vi.fn(), loadPicture: vi.fn() }))
vi.mock('@/platform/feedback')

// Every character is 10 wide.
const widthOf = (text: string) => text.length * 10

test.each([
  ['fits', { content: '一二三', breakWord: true, width: 30 }, ['一二三']],
  [
    'a line keeps the character that overflows',
    { content: '一二三四五', breakWord: true, width: 30 },
    ['一二三四', '五'],
  ],
  [
    'the last line is cut',
    { content: '一二三四五六七八九', breakWord: true, width: 30 },
    ['一二三四', '五六七...'],
  ],
  ['one line only', { content: '一二三四五', breakWord: true, width: 30, MaxLineNumber: 1 }, ['一二三...']],
  ['no width', { content: '一二三四五', breakWord: true }, ['一二三四五']],
  ['not to be broken', { content: '一二三四五', width: 30 }, ['一二三四五']],
])('lines of a text: %s', (_, text, lines) => expect(linesOf(text, widthOf)).toEqual(lines))

/** A poster whose canvas notes what is drawn on it. */
function show(first: Painting) {
  // Has just the functions that texts and pictures call; a rectangle would need more of them.
  const context = {
    drawImage: vi.fn(),
    fillText: vi.fn(),
    measureText: (text: string) => ({ width: widthOf(text) }),
  }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
  // The description is replaced as a whole, never changed in place, because a shallow ref notices
  // nothing else.
  const painting = shallowRef(first)
  const reports: string[] = []
  createApp(() =>
    h(Poster, { painting: painting.value, onGetImage: ({ errMsg }) => void reports.push(errMsg) }),
  ).mount(document.createElement('div'))
  const draw = async (next: Painting) => {
    painting.value = next
    await nextTick()
  }
  return { context, reports, draw }
}
const file = { path: 'blob:poster', name: '', size: 1, type: '' }
const text = (content: string): Painting => ({ width: 10, height: 10, views: [{ type: 'text', content }] })

test('a drawing that failed leaves the canvas free for the next one', async () => {
  // Only the first export fails, so every later failure must come from the drawing itself.
  vi.mocked(exportCanvas).mockRejectedValueOnce(new Error('canvas:fail')).mockResolvedValue(file)
  const { context, reports, draw } = show(text('a'))
  await vi.waitFor(() => expect(reports).toEqual(['canvasdrawer:fail']))
  const { measureText } = context
  // Without `measureText` the text has to be one that breaks, with `breakWord` and a width, as a
  // plain text would never ask for its width.
  Object.assign(context, { measureText: undefined })
  await draw({ ...text('b'), views: [{ type: 'text', content: 'b', breakWord: true, width: 5 }] })
  await vi.waitFor(() => expect(reports[1]).toBe('canvasdrawer:version too low'))
  Object.assign(context, { measureText })
  await draw(text('c'))
  await vi.waitFor(() => expect(reports[2]).toBe('canvasdrawer:ok'))
  await draw(text('c'))
  await draw({ ...text('c'), mode: 'same' })
  await vi.waitFor(() => expect(reports.slice(3)).toEqual(['canvasdrawer:same params', 'canvasdrawer:ok']))
  // This repeats the description before it, mode included, so nothing is drawn and the count stays
  // at five.
  await draw({ ...text('c'), mode: 'same' })
  expect(reports).toHaveLength(5)
})

test('a picture is fetched once, drawn wherever it stands, and left out when it is missing', async () => {
  vi.mocked(exportCanvas).mockResolvedValue(file)
  // An async mock turns the throw into a rejected promise, as a failed download would be.
  vi.mocked(loadPicture).mockImplementation(async url => {
    if (url === 'gone') throw new Error()
    return new Image()
  })
  const views = ['face', 'gone', 'face'].map(url => ({ type: 'image' as const, url }))
  const { context, reports } = show({ width: 10, height: 10, views })
  // The missing picture is told before the end, and the drawing still counts as a success.
  await vi.waitFor(() => expect(reports).toEqual(['canvasdrawer:download fail gone', 'canvasdrawer:ok']))
  // Three views name two addresses, so there are two fetches; of the three views, the two with
  // "face" are drawn.
  expect(loadPicture).toHaveBeenCalledTimes(2)
  expect(context.drawImage).toHaveBeenCalledTimes(2)
})

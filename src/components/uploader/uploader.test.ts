/*
 * Mounts the uploader with media and feedback mocked, so a tap on the add button gets its pictures
 * from the test. It checks which pictures are told to the page, which toast explains those left
 * out, and when the add button is missing or disabled.
 */
import { createApp, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { chooseImages } from '@/platform/media'
import Uploader from './uploader.vue'

vi.mock('@/platform/feedback')
vi.mock('@/platform/media')

/**
 * `limitSize` counts in these units. A picture of exactly the limit is still accepted.
 */
const MB = 1048576
const file = (path: string, size = 1) => ({ path, size, name: path, type: 'image/png' })

function show(props: Record<string, unknown>) {
  const place = document.createElement('div')
  const imageUrls = vi.fn()
  const delImage = vi.fn()
  const app = createApp(Uploader, { ...props, onImageUrls: imageUrls, onDelImage: delImage })
  // Mounting returns the component's public instance, through which a test can call `delImage` as
  // a parent would.
  const tiles = app.mount(place) as InstanceType<typeof Uploader>
  const addTile = () => place.querySelector<HTMLButtonElement>('.add')
  return { tiles, imageUrls, delImage, addTile }
}

// With `max` 2 and one picture there already, only the first of the two chosen fits. Two oversized
// pictures in a row are both removed, with a single toast for them.
test.each([
  ['all fit', { defaltImgArr: ['a'] }, [file('b'), file('c')], ['a', 'b', 'c'], undefined],
  [
    'more than there is room for',
    { defaltImgArr: ['a'], max: 2 },
    [file('b'), file('c')],
    ['a', 'b'],
    '最多上传2张!',
  ],
  [
    'two too large ones in a row',
    { limitSize: '1' },
    [file('a', 2 * MB), file('b', 2 * MB), file('c', MB)],
    ['c'],
    '上传图片不能大于1MB,当前已移除',
  ],
])('choosing pictures: %s', async (_, props, chosen, shown, toast) => {
  // The mock is shared by all rows, and its calls are compared as a whole below.
  vi.mocked(showToast).mockClear()
  vi.mocked(chooseImages).mockResolvedValue(chosen)
  const { addTile, imageUrls } = show(props)
  addTile()!.click()
  await vi.waitFor(() => expect(imageUrls).toHaveBeenCalledExactlyOnceWith(shown))
  expect(vi.mocked(showToast).mock.calls).toEqual(toast ? [[toast]] : [])
})

test('a full grid takes no more until a picture is deleted; read-only it takes none', async () => {
  const { tiles, addTile, delImage } = show({ max: 1, defaltImg: 'a' })
  expect(addTile()).toBeNull()
  tiles.delImage(0)
  await nextTick()
  // The event carries the pictures that are left, here none.
  expect(delImage).toHaveBeenCalledWith([])
  expect(addTile()?.disabled).toBe(false)
  // Read-only leaves the button in place but disabled, while a full grid has no button.
  expect(show({ isEditFlag: false }).addTile()?.disabled).toBe(true)
})

/*
 * Mounts the form over a group of fields, works it through the DOM, and checks what it shows, what
 * it writes and which events it sends. The fields are reactive and handed back by `show`, so a
 * test can read the values that the form writes straight into them. Picking images is mocked,
 * since it belongs to the platform.
 */
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import type { FormField } from '@/store/records/fields'
import GeneralForm from './general-form.vue'

/**
 * `vi.mock` is moved above the imports, so the function that its factory uses has to be hoisted as
 * well.
 */
const chooseImages = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ chooseImages, previewImages: vi.fn() }))

function show(fields: Partial<FormField>[], props: Record<string, unknown> = {}) {
  const group_fields = reactive(fields.map(field => ({ name: String(field.key), ...field }))) as FormField[]
  const host = document.createElement('div')
  const app = () => h(GeneralForm as never, { fieldList: [{ name: '', group_fields }], ...props })
  createApp(app).mount(host)
  const block = (name: string) =>
    [...host.querySelectorAll<HTMLElement>('.block, .c-form-row')].find(place =>
      place.textContent!.includes(name),
    )
  // The tile for adding isn't counted. The result is undefined, not 0, when the field has no block
  // at all.
  const pictures = (name: string) => block(name)?.querySelectorAll('.tile:not(.add)').length
  return { group_fields, block, pictures }
}
/**
 * A timeout runs after the pending promise callbacks, so the mocked choice of an image has been
 * dealt with by then.
 */
const settle = () => new Promise(resolve => setTimeout(resolve))

it('keeps the pictures of each field apart', async () => {
  const upload = vi.fn()
  const { group_fields, block, pictures } = show(
    [
      { key: 'site', field_type: 3, value: 'a,b' },
      { key: 'plan', field_type: 3 },
    ],
    { onUpload: upload },
  )
  expect([pictures('site'), pictures('plan')]).toEqual([2, 0])
  chooseImages.mockResolvedValue([{ path: 'c', size: 1 }])
  block('plan')!.querySelector<HTMLElement>('.add')!.click()
  await settle()
  block('site')!.querySelector<HTMLElement>('.delete')!.click()
  await nextTick()
  // Deleting the first tile of "a,b" leaves "b", while "c" went to the other field only. The
  // uploads below stand in the order of the taps, not of the fields.
  expect(group_fields.map(field => field.value)).toEqual(['b', 'c'])
  expect(upload.mock.calls.map(([field, list]) => [field.key, list])).toEqual([
    ['plan', ['c']],
    ['site', ['b']],
  ])
  expect(block('plan')!.textContent).toContain('(1/9)')
})

it('shows only the pictures that there are, and takes no text, when it is only read', () => {
  const { block, pictures } = show(
    [
      { key: 'site', field_type: 3, ext_val: ['a', 'b', 'c'] },
      { key: 'plan', field_type: 3, ext_val: [] },
      { key: 'remark', field_type: 4, value: 'long' },
    ],
    { readonly: true },
  )
  // An empty picture field disappears when the form is only read, hence undefined for "plan".
  expect([pictures('site'), pictures('plan')]).toEqual([3, undefined])
  expect(block('remark')!.querySelector('textarea')!.readOnly).toBe(true)
})

it('tells of longer texts as of lines, and leaves the price to the page', async () => {
  const change = vi.fn()
  const select = vi.fn()
  const { group_fields, block } = show(
    [
      { key: 'remark', field_type: 4 },
      { key: 'expect_price', field_type: 2 },
    ],
    { onChange: change, onSelect: select },
  )
  const text = block('remark')!.querySelector('textarea')!
  text.value = 'long'
  text.dispatchEvent(new Event('input'))
  expect(change).toHaveBeenCalledWith('long', group_fields[0])
  expect(group_fields[0]!.value).toBe('long')
  // The key makes this field a choice in `fieldKind`, whatever its type. A tap only hands the
  // field to the page, which has to set the price.
  block('expect_price')!.click()
  expect(select).toHaveBeenCalledWith(group_fields[1])
})

// A line shows its value, a choice or tag the name in `ext_val` instead of its id, and a community
// the text beside its code.
it.each([
  ['a line', { field_type: 1, value: '3栋' }, '3栋'],
  ['a choice', { field_type: 5, value: 12, ext_val: '别墅' }, '别墅'],
  ['a tag', { field_type: 6, value: 41, ext_val: '毛坯' }, '毛坯'],
  ['a community', { field_type: 7, value: { code: 81, value: '花园小区' } }, '花园小区'],
])('shows %s in words', (_, field, text) => {
  const { block } = show([{ key: 'field', ...field }], { readonly: true })
  expect(block('field')!.textContent).toContain(text)
})

it('marks the saved house type, also when its id came as text', () => {
  // These ids are numbers while the field holds the text "42", so a strict comparison would mark
  // nothing.
  const radiolist = [
    { value: 41, ext_val: '别墅' },
    { value: 42, ext_val: '精装房' },
  ]
  const { block } = show([{ key: 'house_type', field_type: 6, value: '42' }], { radiolist })
  expect(block('house_type')!.querySelector('[aria-pressed=true]')?.textContent).toContain('精装房')
})

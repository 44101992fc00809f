/*
 * Mounts the editor in an element of its own and checks how a description goes in through
 * `initialRich` and comes out through `onEditOk`. `mountEditor` gives a test the props, the
 * component and a way to reach the editor; the test then edits with the editor's own commands and
 * calls `release`. The mounted app is shared with `afterEach`, which takes it down.
 */
import type { Editor } from '@tiptap/core'
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, reactive, shallowRef, type App } from 'vue'
import EditText from './edit-text.vue'
// Fetched beforehand, so that no test waits for the library.
import '../utils/rich-editor'

// The allow-list needs a real browser, and is tested in one.
vi.mock('@/components/rich-text/clean-html', () => ({ cleanHtml: (html: string) => html }))

let app: App
afterEach(() => app.unmount())

function mountEditor(first: { initialRich: string; onlyEdit?: boolean }) {
  const place = document.createElement('div')
  // Reactive, so that a test can change `initialRich` after mounting: the render function spreads
  // the props and so runs again.
  const props = reactive(first)
  const host = shallowRef<InstanceType<typeof EditText>>()
  const onEditOk = vi.fn()
  app = createApp(() => h(EditText, { ...props, ref: host, onEditOk }))
  app.mount(place)
  // The text box may appear later than the component, so tests have to await it before they edit.
  const paper = () =>
    vi.waitUntil(() => place.querySelector<HTMLElement & { editor: Editor }>('[role=textbox]'))
  return { place, props, host: host.value!, onEditOk, paper }
}

test.each([true, false])(
  'a description that comes late is shown (editor there already: %s)',
  async isThere => {
    const { props, host, paper } = mountEditor({ initialRich: '' })
    if (isThere) await paper()
    props.initialRich = '<p>耐擦洗</p>'
    await host.onEditorReady()
    expect((await paper()).textContent).toBe('耐擦洗')
  },
)

test('an edit is released only to a host that keeps it', async () => {
  const { host, paper, onEditOk } = mountEditor({ initialRich: '<p>净味</p>' })
  const { editor } = await paper()
  // Position 1 is the start of the paragraph's text, so 3 lies behind its two characters.
  editor.commands.insertContentAt(3, '配方')
  host.release(false)
  host.release(true)
  editor.commands.clearContent()
  host.release(true)
  // Three releases make two calls: the one with `false` tells nothing and leaves the edit to the
  // next.
  expect(onEditOk.mock.calls.flat()).toEqual([
    { html: '<p>净味配方</p>', text: '净味配方\n' },
    { html: '', text: '\n' },
  ])
})

test('a description that was only looked at keeps its table', async () => {
  const html = '<table><tbody><tr><td>厚度</td><td>15mm</td></tr></tbody></table>'
  const { host, paper, onEditOk } = mountEditor({ initialRich: html })
  await paper()
  host.release(true)
  // The markup has to come back exactly as it was given, in a single call.
  expect(onEditOk.mock.calls.flat()).toMatchObject([{ html }])
})

test('an edit beside a table keeps its cells', async () => {
  const { host, paper, onEditOk } = mountEditor({
    initialRich: '<p>参数</p><table><tbody><tr><td>厚度</td><td>15mm</td></tr></tbody></table>',
  })
  ;(await paper()).editor.commands.insertContentAt(1, '产品')
  host.release(true)
  // A pattern, since the edited table may carry attributes and inner tags that the given one
  // lacked.
  expect(onEditOk.mock.lastCall![0].html).toMatch(/产品参数.*<td.*厚度.*<\/td><td.*15mm.*<\/td>/)
})

test('a description for reading offers nothing to edit', async () => {
  const { place, host, onEditOk } = mountEditor({ initialRich: '<p>净味</p>', onlyEdit: true })
  await vi.waitFor(() => expect(place.textContent).toBe('净味'))
  expect(place.querySelector('button, [contenteditable]')).toBeNull()
  host.release(true)
  expect(onEditOk).not.toHaveBeenCalled()
})

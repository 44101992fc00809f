import { createApp, h, nextTick, ref } from 'vue'
import { describe, expect, it } from 'vitest'
import FormRow from './form-row.vue'

function amountField(keep: (text: string) => string | number) {
  const value = ref<string | number>('')
  const place = document.createElement('div')
  const onInput = (text: string) => (value.value = keep(text))
  createApp(() =>
    h(FormRow, { label: '金额', input: true, type: 'decimal', value: value.value, onInput }),
  ).mount(place)
  return place.querySelector('input')!
}

async function type(
  field: HTMLInputElement,
  text: string,
  { caret = text.length, isComposing = false } = {},
) {
  field.value = text
  field.setSelectionRange(caret, caret)
  field.dispatchEvent(new InputEvent('input', { isComposing }))
  await nextTick()
  await nextTick()
}

const digits = (text: string) => text.replace(/\D/g, '')

describe('a row that is typed into', () => {
  it('offers a keypad with a point for amounts', () => {
    expect(amountField(String).getAttribute('inputmode')).toBe('decimal')
  })

  it('drops what the page filters out, and keeps the caret in its place', async () => {
    const field = amountField(digits)
    await type(field, '12')
    await type(field, '1ab2', { caret: 3 })
    expect([field.value, field.selectionEnd]).toEqual(['12', 1])
  })

  it('lets a point be typed where the page keeps a number', async () => {
    const field = amountField(Number)
    await type(field, '1')
    await type(field, '1.')
    expect(field.value).toBe('1.')
  })

  it('waits until characters have been put together', async () => {
    const field = amountField(digits)
    await type(field, 'yi', { isComposing: true })
    expect(field.value).toBe('yi')
    field.dispatchEvent(new Event('compositionend'))
    await expect.poll(() => field.value).toBe('')
  })
})

/*
 * Types into a mounted row the way a browser does and checks the text, caret or selection that is
 * left. The parent in `amountField` plays the page: it passes each reported text through `keep`
 * and hands the result back as `value`, so the row's own cleaning and the page's filter are tested
 * together.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { describe, expect, it } from 'vitest'
import { showToast } from '@/platform/feedback'
import FormRow from './form-row.vue'

type Kind = InstanceType<typeof FormRow>['type']

function amountField(keep: (text: string) => string | number, type: Kind = 'decimal', maxlength?: number) {
  const value = ref<string | number>('')
  const place = document.createElement('div')
  const onInput = (text: string) => (value.value = keep(text))
  createApp(() =>
    h(FormRow, { label: '金额', input: true, type, maxlength, value: value.value, onInput }),
  ).mount(place)
  return place.querySelector('input')!
}

async function typeInto(
  field: HTMLInputElement,
  text: string,
  { caret = text.length, isComposing = false } = {},
) {
  // A browser has already changed the text and the caret when `input` fires, so both are set
  // before the event.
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
    await typeInto(field, '12')
    // The caret stands behind "1ab". Only "1" of that survives the filter, so it belongs at 1, not
    // at the end.
    await typeInto(field, '1ab2', { caret: 3 })
    expect([field.value, field.selectionEnd]).toEqual(['12', 1])
  })

  it('lets a point be typed where the page keeps a number', async () => {
    const field = amountField(Number)
    await typeInto(field, '1')
    // `Number('1.')` is still 1, so the page's value doesn't change. Writing it back would wipe
    // out the point before a decimal could follow.
    await typeInto(field, '1.')
    expect(field.value).toBe('1.')
  })

  // Separators and the country code go, and a mobile number is cut to eleven digits. "1.5万" stays
  // whole, since without its last character it would be a different amount.
  it.each<[Kind, string, string]>([
    ['mobile', '138 1234 5678', '13812345678'],
    ['mobile', '+86 138-1234-5678', '13812345678'],
    ['mobile', '138123456789', '13812345678'],
    ['number', ' 012 345 ', '012345'],
    ['number', '1,200', '1200'],
    ['decimal', '￥10,000.00', '10000.00'],
    ['decimal', '１２．５元', '12.5'],
    ['decimal', '1.5万', '1.5万'],
    ['tel', '0571-8888 6666', '0571-8888 6666'],
  ])('takes a pasted %s: %s', async (type, pasted, kept) => {
    const field = amountField(String, type)
    await typeInto(field, pasted)
    expect(field.value).toBe(kept)
  })

  it('never makes 25 of 2.5 where only whole numbers count', async () => {
    const field = amountField(String, 'number')
    // Dropping the point at "2." would turn the next key into 25. The text is therefore left alone
    // until blur, which rounds 2.5 to 3.
    for (const text of ['2', '2.', '2.5']) await typeInto(field, text)
    field.dispatchEvent(new Event('blur'))
    await nextTick()
    expect(field.value).toBe('3')
  })

  it.each([
    ['0.00', 4],
    ['0', 1],
    ['0.', 0],
    ['00', 0],
  ])('lets the next key replace "%s": %i characters', async (text, replaced) => {
    const field = amountField(String)
    await typeInto(field, text)
    field.dispatchEvent(new Event('focus'))
    expect(field.selectionEnd! - field.selectionStart!).toBe(replaced)
  })

  it('keeps what stands behind the caret when there is no room for more', async () => {
    const field = amountField(String, 'number', 4)
    await typeInto(field, '1234')
    // This is "1234" with a 9 typed behind the 1. Cutting at the end would give "1923" and lose
    // the 4, so the new character has to give way.
    await typeInto(field, '19234', { caret: 2 })
    expect(field.value).toBe('1234')
  })

  it('tells that a pasted text is too long to arrive whole', () => {
    const paste = (data: string) =>
      amountField(String, 'text', 4).dispatchEvent(new InputEvent('beforeinput', { data }))
    showToast('')
    // Four characters fill the limit exactly and raise no message; the six below exceed it.
    paste('文三路5')
    expect(document.querySelector('.app-toast')).toBeNull()
    paste('文三路502室')
    expect(document.querySelector('.app-toast')?.textContent).toBe('最多输入4个字')
  })

  it('waits until characters have been put together', async () => {
    const field = amountField(digits)
    // The filter would drop both letters, but changing the text now would disturb the input
    // method. It is applied once the composition ends.
    await typeInto(field, 'yi', { isComposing: true })
    expect(field.value).toBe('yi')
    field.dispatchEvent(new Event('compositionend'))
    await expect.poll(() => field.value).toBe('')
  })
})

/*
 * Works the popup through the page as a user does: buttons are tapped by name, then the pressed
 * choices, the picture and the events are compared. `openFor` mounts it closed, opens it and
 * writes its events with their values into one list, so their order is checked as well. The
 * helpers search the whole document, so each test has to leave it empty.
 */
import SparkMD5 from 'spark-md5'
import { afterEach, expect, test } from 'vitest'
import { createApp, h, nextTick, shallowRef, type App } from 'vue'
import type { ProductCartEntry } from '@/store/records/products'
import SkuPopup from './sku-popup.vue'

/**
 * Starts at 红 and 大, for which there is no SKU: the only one is found by the hash of `蓝-大`.
 */
const paint = {
  imgUrl: 'red.png',
  selectSkuCObj: { 0: 0, 1: 0 },
  addProducts: {
    id: 82,
    specs: 2,
    is_combination: 1,
    sku_unit_data: [
      { name: '颜色', value: ['红', '蓝'] },
      { name: '尺寸', value: ['大', '小'] },
    ],
    sku_list: [{ id: 2, md5_key: SparkMD5.hash('蓝-大'), photo_url: 'blue.png' }],
  },
} as unknown as ProductCartEntry

/**
 * SKUs chosen by name instead of by groups of values; `specs` decides whether there is a choice.
 * Each call makes a new object, which the change of member relies on.
 */
const lock = (specs: number) =>
  ({
    selectIndex: 0,
    addProducts: {
      id: 83,
      specs,
      is_combination: 2,
      sku_list: [
        { id: 5, name: '左开', photo_url: 'left.png' },
        { id: 6, name: '右开', photo_url: 'right.png' },
      ],
    },
  }) as unknown as ProductCartEntry

let app: App
afterEach(() => {
  app.unmount()
  document.body.replaceChildren()
})

async function openFor(first: ProductCartEntry) {
  const member = shallowRef(first)
  const isOpen = shallowRef(false)
  const events: unknown[][] = []
  const names = ['PopupOpen', 'PopupClose', 'SelectSkuC', 'SelectSku', 'AddProductsBtn']
  // Vue hands an emitted event to the listener named `on` plus its name, so one loop covers them
  // all.
  const listeners = Object.fromEntries(
    names.map(name => [`on${name}`, (...values: unknown[]) => events.push([name, ...values])]),
  )
  app = createApp(() => h(SkuPopup, { isShowPopup: isOpen.value, skuList: member.value, ...listeners }))
  app.mount(document.body.appendChild(document.createElement('div')))
  isOpen.value = true
  await nextTick()
  return { member, events }
}

const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(part => part.textContent.trim())
const chosen = () => textsOf('[aria-pressed=true]')
const picture = () => document.querySelector('img')?.getAttribute('src')

async function tap(name: string): Promise<void> {
  const buttons = [...document.querySelectorAll('button')]
  // The label goes before the text, so a button without text can be found as well. An unknown name
  // makes the test fail here.
  buttons.find(button => (button.getAttribute('aria-label') ?? button.textContent.trim()) === name)!.click()
  await nextTick()
}

test('values start as the member has them; the picture follows the SKU that they name, if any', async () => {
  const { events } = await openFor(paint)
  expect([chosen(), picture()]).toEqual([['红', '大'], 'red.png'])
  // This names `蓝-大` and brings its picture. The next tap names `蓝-小`, which has no SKU, and
  // `blue.png` stays.
  await tap('蓝')
  await tap('小')
  expect([chosen(), picture()]).toEqual([['蓝', '小'], 'blue.png'])
  await tap('确定')
  expect(events).toEqual([
    ['PopupOpen'],
    ['SelectSkuC', { 0: 1, 1: 0 }],
    ['SelectSkuC', { 0: 1, 1: 1 }],
    ['AddProductsBtn'],
  ])
})

test('a named SKU is told with its product and place, and another member begins anew', async () => {
  const { member, events } = await openFor(lock(2))
  await tap('右开')
  // The last value is the place in `sku_list`, counted from 0.
  expect(events.at(-1)).toEqual(['SelectSku', 6, '右开', 83, 'right.png', 1])
  expect([chosen(), picture()]).toEqual([['右开'], 'right.png'])
  // Equal in content but another object: the choice of 右开 is dropped for the member's own
  // `selectIndex`.
  member.value = lock(2)
  await nextTick()
  expect(chosen()).toEqual(['左开'])
})

test('a product of one spec has no choice, and only the cross closes the sheet', async () => {
  const { events } = await openFor(lock(1))
  expect(textsOf('[aria-pressed]')).toEqual([])
  // The tap beside the sheet must add no event: the one `PopupClose` comes from 关闭.
  document.querySelector<HTMLElement>('.van-overlay')!.click()
  await tap('关闭')
  expect(events).toEqual([['PopupOpen'], ['PopupClose']])
})

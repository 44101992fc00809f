/*
 * Mounts the address picker in a real DOM and works it as a user would, by tapping on visible
 * text. `show` sets up one picker and hands back the ids it is given, the picks it has told, and
 * ways to tap and read. The first test needs the storage still empty; the others put a small set
 * of regions there before mounting.
 */
import { createApp, h, nextTick, ref, shallowRef } from 'vue'
import { beforeEach, describe, expect, it } from 'vitest'
import { setStorageSync } from '@/platform/storage'
import AddressPicker from './address-picker.vue'

const rows = [
  { id: 1, name: '甲省', level: 1, parent_id: 0 },
  { id: 2, name: '乙省', level: 1, parent_id: 0 },
  { id: 11, name: '甲市', level: 2, parent_id: 1 },
  { id: 21, name: '乙市', level: 2, parent_id: 2 },
  { id: 111, name: '甲区', level: 4, parent_id: 11 },
]

/**
 * `ids` plays the parent's part. Picks are only collected in `told` and never written back, so any
 * change in the text after a pick comes from the picker itself.
 */
function show(areaIds: number[]) {
  const ids = shallowRef(areaIds)
  const told: number[][] = []
  const picker = ref()
  const host = document.createElement('div')
  createApp(() =>
    h(AddressPicker, {
      ref: picker,
      areaIds: ids.value,
      onMultiPicker: (picked: number[]) => told.push(picked),
    }),
  ).mount(host)
  const tap = async (name: string) => {
    // The host isn't attached to the document, so its field is looked up there, and the buttons
    // and list items in the document. The text must match exactly; a name that isn't on offer
    // makes the click throw and the test fail.
    const places = [
      ...host.querySelectorAll<HTMLElement>('.field'),
      ...document.querySelectorAll('button, li'),
    ]
    ;(places.find(place => place.textContent === name) as HTMLElement).click()
    // One update can set off another, so two ticks pass before anything is checked.
    await nextTick()
    await nextTick()
  }
  return { ids, told, picker, tap, text: () => host.querySelector('.field')!.textContent }
}

// Apps are not unmounted between tests, so whatever they left in the body would be found by the
// next tap.
beforeEach(() => document.body.replaceChildren())

// Comes first: no picker has read any regions yet.
it('offers no region while the phone holds none', async () => {
  const { told, tap } = show([0, 0, 0])
  await tap('请选择')
  await tap('确定')
  expect(told).toEqual([[0, 0, 0]])
})

describe('with regions', () => {
  beforeEach(() => setStorageSync('regionAddress', JSON.stringify(rows)))

  // In the third case city 21 belongs to province 2, so the text stops at province 1 and the
  // district is dropped too. In the last, province 9 is unknown and nothing is left to show.
  it.each([
    { areaIds: [1, 11, 111], shown: '甲省，甲市，甲区', name: '甲省_甲市_甲区' },
    { areaIds: [1, 11, 0], shown: '甲省，甲市', name: '甲省_甲市' },
    { areaIds: [1, 21, 111], shown: '甲省', name: '甲省' },
    { areaIds: [9, 11, 111], shown: '请选择', name: '' },
  ])('shows $areaIds as far as each lies in the one before', ({ areaIds, shown, name }) => {
    const { text, picker } = show(areaIds)
    expect(text()).toBe(shown)
    expect(picker.value.getAreaName()).toBe(name)
  })

  it('forgets city and district when the province changes', async () => {
    const { told, tap, text } = show([1, 11, 111])
    await tap('甲省，甲市，甲区')
    await tap('乙省')
    await tap('确定')
    expect(told).toEqual([[2, 0, 0]])
    expect(text()).toBe('乙省')
  })

  it('tells and shows what it held when the wheels are cancelled', async () => {
    const { told, tap, text, ids } = show([1, 11, 111])
    await tap('甲省，甲市，甲区')
    await tap('乙省')
    await tap('取消')
    // Cancelling also tells, with the ids held before the wheels were turned.
    expect(told).toEqual([[1, 11, 111]])
    expect(text()).toBe('甲省，甲市，甲区')
    // A shallow ref notices only a new array, not a change inside the old one. The new ids must
    // still get through after a cancel.
    ids.value = [2, 21, 0]
    await nextTick()
    expect(text()).toBe('乙省，乙市')
  })
})

/*
 * Drives the personnel picker as a user and as its page would. `show` mounts it with a small tree
 * of levels and returns helpers that tap entries by their text and read the ticked rows and the
 * chips of the chosen. The tests follow a choice through single and multiple mode, a change of
 * level, exclusion, removal and search.
 */
import { createApp, h, nextTick, ref, shallowReactive } from 'vue'
import { expect, it, vi } from 'vitest'
import SelectPersonnel from './select-personnel.vue'

const staff = (...ids: number[]) => ids.map(id => ({ id, name: `staff ${id}` }))
const tree = [{ id: 1, name: 'company', children: [{ id: 2, name: 'sales' }] }]

function show(given: Record<string, unknown>) {
  const props = shallowReactive<Record<string, unknown>>({ orgTree: tree, isShowCount: false, ...given })
  const picker = ref()
  const host = document.createElement('div')
  createApp(() => h(SelectPersonnel as never, { ref: picker, ...props })).mount(host)
  const rows = () => [...host.querySelectorAll<HTMLElement>('.c-person-row, .level, nav button, .confirm')]
  // Clicks the first entry whose text contains the name; several names are clicked in turn with no
  // redraw in between.
  const tap = async (...names: string[]) => {
    for (const name of names)
      rows()
        .find(row => row.textContent!.includes(name))!
        .click()
    await nextTick()
  }
  const ticked = () =>
    rows()
      .filter(row => row.querySelector('[aria-checked=true]'))
      .map(row => row.querySelector('.name')!.textContent)
  const chips = () => [...host.querySelectorAll('.c-bottom-tag li')].map(chip => chip.textContent)
  return { props, picker, host, tap, ticked, chips }
}

it('keeps one person where one is chosen', async () => {
  const { tap, ticked, chips, picker } = show({ departmentList: staff(11, 12) })
  await tap('staff 11', 'staff 12')
  expect([ticked(), chips(), picker.value.radioPersonValue]).toEqual([['staff 12'], ['staff 12'], 12])
  // A second tap on the chosen person takes the choice back, and the value becomes an empty text,
  // not undefined.
  await tap('staff 12')
  expect([ticked(), chips(), picker.value.radioPersonValue]).toEqual([[], [], ''])
})

// Both rows have the id 11, so a tick that went by the id alone would show on both.
it('tells a recent company from the person with the same id', async () => {
  const company = { id: 11, name: 'a company', type: '外部策略' }
  const ensure = vi.fn()
  const { tap, ticked } = show({ departmentList: staff(11), latestAppointees: [company], onEnsure: ensure })
  await tap('a company', '确定')
  expect(ticked()).toEqual(['a company'])
  expect(ensure).toHaveBeenCalledWith([company])
  await tap('staff 11')
  expect(ticked()).toEqual(['staff 11'])
})

it('keeps the people of other levels, and ticks them when they are listed again', async () => {
  const goNextDepartment = vi.fn()
  const { props, tap, ticked, chips } = show({
    type: 'checkbox',
    departmentList: staff(11, 12),
    latestAppointees: [{ id: 12, name: 'helper', type: '默认协作人' }],
    helpMen: [{ user_id: 5, name: 'staff 5' }],
    onGoNextDepartment: goNextDepartment,
  })
  // Person 12 is listed twice, as a recent choice and in the department, and one tap ticks both
  // rows.
  await tap('staff 12')
  expect(ticked()).toEqual(['helper', 'staff 12'])
  await tap('sales')
  expect(goNextDepartment).toHaveBeenCalledWith(tree[0]!.children[0])
  // The page answers the opened level with new rows. Person 5 was chosen through `helpMen` before
  // being listed, so the row arrives ticked.
  props.departmentList = staff(21, 5)
  await nextTick()
  expect(ticked()).toEqual(['helper', 'staff 5'])
  // One is added and 5 is taken out; 12 stays chosen although the department no longer lists it.
  await tap('staff 21', 'staff 5')
  expect(chips()).toEqual(['staff 12', 'staff 21'])
})

// The excluded id comes as a text while the ids of the rows are numbers, so the two must match
// across types.
it.each(['radio', 'checkbox'])('never ticks the excluded person: %s', async type => {
  const { tap, ticked, host } = show({ type, departmentList: staff(11), excludeId: '11' })
  await tap('staff 11')
  host.querySelector<HTMLElement>('[role=checkbox]')!.click()
  await nextTick()
  expect(ticked()).toEqual([])
})

it('follows what the page writes, and the chips that are taken out', async () => {
  const { picker, ticked, chips, host } = show({ type: 'checkbox', departmentList: staff(11, 12) })
  // The page writes the ids and the people separately: the ids decide the ticks, the people the
  // chips. Taking out a chip must update both.
  picker.value.multiplePersonList = [11, 12]
  picker.value.tagList = staff(11, 12)
  await nextTick()
  expect(ticked()).toEqual(['staff 11', 'staff 12'])
  host.querySelector<HTMLElement>('[aria-label="移除staff 11"]')!.click()
  await nextTick()
  expect([ticked(), chips()]).toEqual([['staff 12'], ['staff 12']])
  expect(picker.value.multiplePersonList).toEqual([12])
})

it('hides the levels below while something is searched for', async () => {
  const confirm = vi.fn()
  const { host } = show({ onConfirm: confirm })
  const search = async (text: string) => {
    const field = host.querySelector('input')!
    field.value = text
    field.dispatchEvent(new Event('input'))
    field.dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }))
    await nextTick()
    return !host.querySelector('.level')
  }
  // Spaces are dropped inside the text too, and a blank search is passed on as an empty text,
  // which brings the levels back.
  expect(await search(' 王 一 ')).toBe(true)
  expect(await search('  ')).toBe(false)
  expect(confirm.mock.calls).toEqual([['王一'], ['']])
})

/*
 * Mounts the card with different records and reads the result from the page: tags, labelled lines,
 * counts, buttons and the pin menu. The kind of company comes from the shared store, so it is set
 * anew before each test. The event mocks are shared by all cards and cleared at the same point,
 * which is what lets a test count calls exactly.
 */
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { commit } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import PageList from './page-list.vue'

const signIn = (companyType: number) =>
  commit('setLoginData', { user: { company: { type: companyType } } } as SignInRecord)

const events = { onClick: vi.fn(), onClickAction: vi.fn(), onOnTop: vi.fn() }
const hosts: HTMLElement[] = []

/**
 * The host has to stand in the document itself, and is remembered so that it can be removed after
 * the test. `all` searches anew at each call and so sees later changes.
 */
function show(props: Record<string, unknown>) {
  const host = document.body.appendChild(document.createElement('div'))
  hosts.push(host)
  createApp(() => h(PageList, { ...props, ...events })).mount(host)
  const all = (selector: string) => [...host.querySelectorAll<HTMLElement>(selector)]
  return { host, all, texts: (selector: string) => all(selector).map(found => found.textContent!.trim()) }
}

beforeEach(() => {
  signIn(2)
  vi.clearAllMocks()
})
// `splice(0)` empties the list while it hands out the hosts, so no host is removed twice.
afterEach(() => hosts.splice(0).forEach(host => host.remove()))

// The number in the repeat tag is one above `repeat_add_num`, as the first contact counts too: 2
// repeats give "第3次留资", and 0 gives no tag.
test.each([
  ['a shop has no use for the kind of its leads', 2, { typeName: 'toc', repeat_add_num: 0 }, ['旧房']],
  ['a brand sees it', 1, { typeName: 'toc' }, ['toc', '旧房']],
  ['a business is always marked', 2, { typeName: 'tob', repeat_add_num: 2 }, ['tob', '第3次留资', '旧房']],
])('tags: %s', (_, companyType, cardData, tags) => {
  signIn(companyType)
  expect(show({ cardData, tagList: [{ name: '旧房' }] }).texts('.c-tag')).toEqual(tags)
})

describe('a customer', () => {
  const showCustomer = (cardData: object) => show({ type: 'customer', cardData })

  // An address entry with an empty value counts as no address, so only the news line is left in
  // the second case.
  test('shows his address and latest news when he has them', () => {
    const news = [{ type_name: '量房', content: '已完成' }]
    expect(showCustomer({ data_list: [], dynamic_list: [] }).texts('p')).toEqual([])
    expect(showCustomer({ data_list: [{ value: '' }], dynamic_list: news }).texts('p')).toEqual([
      '动态：#量房#已完成',
    ])
    expect(showCustomer({ data_list: [{ value: '闵行区' }] }).texts('p')).toEqual(['地址：闵行区'])
  })

  test('shows only the counts above 0', () => {
    expect(showCustomer({ recommend_count: 3, deal_count: 0 }).texts('b')).toEqual(['推荐3人'])
    expect(showCustomer({ recommend_count: 0, deal_count: 0 }).texts('b')).toEqual([])
  })

  test('can be called and written to when there is a number and a name for it', () => {
    const btnList = [{ text: '拨打' }, { text: '微信' }]
    // The blanks in `mobile` are trimmed away, which leaves nobody to call, while "wx" is enough
    // for writing.
    const { all } = show({ type: 'customer', btnList, cardData: { mobile: '  ', wechat: 'wx' } })
    const [call, write] = all('footer button') as HTMLButtonElement[]
    expect([call!.disabled, write!.disabled]).toEqual([true, false])
    write!.click()
    expect(events.onClickAction).toHaveBeenCalledExactlyOnceWith(btnList[1])
    // A press on a button must not count as a click on the card around it.
    expect(events.onClick).not.toHaveBeenCalled()
  })
})

test('a sweep record without name and phone has its status over the lines', () => {
  const type = 'sweepFloor'
  expect(show({ type, cardData: { name: '', phone: '' } }).all('header.over')).toHaveLength(1)
  const named = show({ type, cardData: { name: '王一', phone: '139' } })
  expect(named.all('header.over')).toHaveLength(0)
  expect(named.texts('h3, p')).toEqual(['王一(139)', '小区：-', '房号：-', '省市区：-'])
})

// `action` is what the card tells, not its present state: 1 asks for pinning and 2 for taking the
// pin away.
test.each([
  [0, '置顶', 1],
  [1, '取消置顶', 2],
])('the menu of a card with isTop %i offers "%s"', async (isTop, text, action) => {
  const { all } = show({ cardData: { id: 7, isTop, isMoreShow: true } })
  all('.more')[0]!.click()
  await nextTick()
  await nextTick()
  // The menu is looked up in the whole document, since it need not lie inside the card's host.
  const bubble = document.querySelector<HTMLElement>('.c-pin-menu button')!
  expect(bubble.textContent!.trim()).toBe(text)
  bubble.click()
  await nextTick()
  expect(events.onOnTop).toHaveBeenCalledExactlyOnceWith(action, 7)
  expect(events.onClick).not.toHaveBeenCalled()
  // The choice also closes the menu; one left open would be found by the next case.
  expect(document.querySelector('.c-pin-menu')).toBeNull()
})

test('the foot can be left out', () => {
  const cardData = { name: '王一', updated: '12-26 09:12', isMoreShow: true }
  expect(show({ cardData, isBottomShow: false }).host.textContent).toBe('王一')
})

/*
 * Builds three kinds of card from one customer and compares what each kind tells.
 */
import { expect, test } from 'vitest'
import type { CustomerRecord } from '@/store/records/customers'
import { customerCard, type CustomerCardKind } from './customer-card'

const customer = {
  id: 101,
  top_at: 1700000000,
  is_remind: 1,
  updated: '2020-03-04 05:06:07',
  tag_list: [{ id: 11, name: '高意向' }],
  condition_tag_list: [{ name: '小单' }],
} as CustomerRecord

// A full and a linked card cut the time to the minute and add the condition tags; a found one does
// neither. Marks and menu belong to the full card, where the time in top_at comes out as 1.
test.each<[CustomerCardKind, unknown[], string[]]>([
  ['full', ['2020-03-04 05:06', 1, 1, true], ['高意向', '小单']],
  ['linked', ['2020-03-04 05:06', undefined, undefined, undefined], ['高意向', '小单']],
  ['found', ['2020-03-04 05:06:07', undefined, undefined, undefined], ['高意向']],
])('the time, marks, menu and tags of a %s card', (kind, shown, tags) => {
  const { cardData, tagList } = customerCard(customer, kind)
  expect([cardData.updated, cardData.isTop, cardData.isRemind, cardData.isMoreShow]).toEqual(shown)
  expect(tagList.map(({ name }) => name)).toEqual(tags)
})

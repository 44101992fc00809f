/*
 * Renders cards for collections and contracts and compares their text with all whitespace removed,
 * so that only the content and its order count.
 */
import { createApp, h } from 'vue'
import { expect, test, vi } from 'vitest'
import ListCard from './list-card.vue'

function show(props: Record<string, unknown>) {
  const host = document.createElement('div')
  createApp(() => h(ListCard, props)).mount(host)
  return { host, text: host.textContent!.replace(/\s/g, '') }
}

test('a refused collection can be submitted again, whatever its status', () => {
  const onClick = vi.fn()
  const onEdit = vi.fn()
  const cardData = { money: '1234.5', return_time: '', status: 1, refuse_reason: '凭证不清' }
  const { host, text } = show({ cardData, onClick, onEdit })
  expect(text).toBe('收款金额￥1,234.50收款时间-审批状态拒绝原因：凭证不清重新提交')
  host.querySelector('button')!.click()
  expect(onEdit).toHaveBeenCalledOnce()
  // The button lies inside the card, so its click must not also count as a tap on the card.
  expect(onClick).not.toHaveBeenCalled()
  // With the same status but no reason the button is gone: the reason alone decides.
  expect(show({ cardData: { ...cardData, refuse_reason: '' } }).host.querySelector('button')).toBeNull()
})

// An empty address is left out with its label, other fields don't appear in the footer, and a
// missing date becomes "-".
test.each([
  [
    [{ field: 'address', name: '服务地址', value: '示范路1号' }],
    '2025-12-20',
    '服务地址:示范路1号签约时间：2025-12-20',
  ],
  [[{ field: 'address', name: '服务地址', value: '' }], '', '签约时间：-'],
  [[{ field: 'period', name: '期限', value: '一年' }], null, '签约时间：-'],
])('a contract shows its address, if any, and when it was signed', (data_list, sign_at, foot) => {
  const { host } = show({ scene: 'contract', cardData: { data_list, sign_at } })
  expect(host.querySelector('footer')!.textContent!.replace(/\s/g, '')).toBe(foot)
})

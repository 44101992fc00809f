import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { useChecks } from './checks'
import { closeTestPage, openTestPage } from './test-page'

vi.mock('@/platform/feedback')

test('a message waits for the user, goes when the field is right, and the first one is the toast', async () => {
  const form = reactive({ name: '', phone: '' })
  const [checks] = openTestPage(() =>
    useChecks({ name: () => !form.name && '请填写姓名', phone: () => !form.phone && '请填写手机' }),
  )
  const shown = () => [checks.row('name').error, checks.row('phone').error]
  expect(shown()).toEqual([undefined, undefined])
  // An amount is told once more when it is left.
  checks.row('phone').onInput()
  checks.row('phone').onBlur()
  // Not while the tap that left the field is looking for its row.
  expect(shown()).toEqual([undefined, undefined])
  await vi.waitFor(() => expect(shown()).toEqual([undefined, '请填写手机']))
  expect(checks.pass()).toBe(false)
  expect(shown()).toEqual(['请填写姓名', '请填写手机'])
  Object.assign(form, { name: '王一', phone: '138' })
  expect(shown()).toEqual([undefined, undefined])
  expect(checks.pass()).toBe(true)
  // Nor does a message come late to a form that has begun anew.
  form.name = ''
  checks.row('name').onBlur()
  checks.reset()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(shown()).toEqual([undefined, undefined])
  expect(vi.mocked(showToast).mock.calls.map(([text]) => text)).toEqual(['请填写姓名'])
})

test('who has left before the save is told that nothing was saved', () => {
  const [checks] = openTestPage(() => useChecks({ name: () => '请填写姓名' }, { toast: false }))
  checks.pass()
  closeTestPage()
  vi.mocked(showToast).mockClear()
  checks.pass()
  expect(showToast).toHaveBeenCalledExactlyOnceWith('没有保存：请填写姓名', undefined)
})

import { expect, test } from 'vitest'
import { useRecord } from './record'
import { openTestPage } from './test-page'

test('a stored record is saved whole, over what the server holds by now', async () => {
  let held: Partial<{ name: string; phone: string; stock: number }> = { name: '门锁', stock: 5 }
  const blank = () => ({ name: '', phone: '', stock: 0 })
  const [record] = openTestPage(() => useRecord(blank, async () => held as ReturnType<typeof blank>))
  await record.load()
  record.form.name = '指纹锁'
  held = { name: '门锁', phone: '138', stock: 3 }
  expect(await record.toSave()).toEqual({ name: '指纹锁', phone: '138', stock: 3 })
  expect(record.form).toEqual({ name: '指纹锁', phone: '', stock: 5 })
})

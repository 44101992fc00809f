/*
 * Checks what `toSave` sends when the server's record has changed since the load. `held` plays the
 * server and is replaced between the load and the save, so the result shows which fields came from
 * the form and which from the second read.
 */
import { expect, test, vi } from 'vitest'
import { request } from '@/platform/http'
import { useRecord } from './record'
import { openTestPage } from './test-page'

test('a stored record is saved whole, over what the server holds by now', async () => {
  let held: Partial<{ name: string; phone: string; stock: number }> = { name: '门锁', stock: 5 }
  const blank = () => ({ name: '', phone: '', stock: 0 })
  const [record] = openTestPage(() => useRecord(blank, async () => held as ReturnType<typeof blank>))
  await record.load()
  record.form.name = '指纹锁'
  held = { name: '门锁', phone: '138', stock: 3 }
  // Only the name was changed in the form, so phone and stock come from the second read: 138 and 3
  // instead of the loaded blank and 5.
  expect(await record.toSave()).toEqual({ name: '指纹锁', phone: '138', stock: 3 })
  expect(record.form).toEqual({ name: '指纹锁', phone: '', stock: 5 })
})

test('a save reads what an earlier one that is still on its way will have changed', async () => {
  let held = { name: '门锁', phone: '' }
  const [record] = openTestPage(() =>
    useRecord(
      () => ({ name: '', phone: '' }),
      async () => held,
    ),
  )
  await record.load()
  let arrive!: (reply: Response) => void
  vi.stubGlobal('fetch', () => new Promise(resolve => (arrive = resolve)))
  const earlier = request({ url: '/save', method: 'POST', isRead: false, header: {}, timeout: 1000 })
  record.form.phone = '138'
  const later = record.toSave()
  // The record changes only after `toSave` was called. Had it read at once, the old name would
  // have come back.
  held = { name: '指纹锁', phone: '' }
  arrive(new Response('{}'))
  await earlier.reply
  expect(await later).toEqual({ name: '指纹锁', phone: '138' })
  vi.unstubAllGlobals()
})

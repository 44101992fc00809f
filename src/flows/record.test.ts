import { expect, test } from 'vitest'
import { useRecord } from './record'
import { openTestPage } from './test-page'

const blank = () => ({ name: '', phone: '', stock: 0 })
const asSent = ({ name, phone: mobile, stock }: ReturnType<typeof blank>) => ({ name, mobile, stock })

test('of a stored record only what the user has changed is saved, of a new one everything', async () => {
  const [stored] = openTestPage(() => useRecord(blank, async () => ({ name: '门锁', phone: '', stock: 5 })))
  const [added] = openTestPage(() => useRecord(blank))
  await stored.load()
  expect(stored.changes(asSent)).toEqual({})
  stored.form.name = added.form.name = '指纹锁'
  expect(stored.changes(asSent)).toEqual({ name: '指纹锁' })
  expect(added.changes(asSent)).toEqual({ name: '指纹锁', mobile: '', stock: 0 })
})

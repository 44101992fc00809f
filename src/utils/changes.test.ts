/*
 * Pins down what a save sends, and that comparing also changes the second argument. `takeChanges`
 * deletes each field it sends from the stored record, so every check that needs an untouched one
 * calls `lock()` again.
 */
import { expect, test } from 'vitest'
import { takeChanges } from './changes'

const lock = () => ({
  name: '门锁',
  days: 3,
  skus: [
    { id: 1, name: '银', stock: 5 },
    { id: 2, name: '黑', stock: 8 },
  ],
})

test('a save sends the changed fields, and of listed records each with its own changes', () => {
  const edited = lock()
  expect(takeChanges(edited, lock())).toEqual({})
  edited.days = 4
  edited.skus[1]!.name = '哑黑'
  expect(takeChanges(edited, lock())).toEqual({ days: 4, skus: [{ id: 1 }, { id: 2, name: '哑黑' }] })
  // The dropped record is marked only by its absence; the unchanged one that stays still sends its
  // id.
  expect(takeChanges({ skus: lock().skus.slice(1) }, lock())).toEqual({ skus: [{ id: 2 }] })
})

test('a record without an id is sent whole, as is everything new', () => {
  const added = { id: undefined, name: '金', stock: 0 }
  expect(takeChanges({ skus: [...lock().skus, added] }, lock())).toEqual({
    skus: [{ id: 1 }, { id: 2 }, added],
  })
  expect(takeChanges(lock(), {})).toEqual(lock())
})

test('what may have arrived although the answer was lost can be taken back', () => {
  const before = lock()
  const edited = lock()
  // The first call deletes `days` and the stock of record 1 from `before`, so the old values 3 and
  // 5 count as changes afterwards.
  edited.days = edited.skus[0]!.stock = 9
  takeChanges(edited, before)
  expect(takeChanges(lock(), before)).toEqual({ days: 3, skus: [{ id: 1, stock: 5 }, { id: 2 }] })
})

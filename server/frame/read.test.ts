// @vitest-environment node
import { expect, test } from 'vitest'
import * as read from './read'
import { readFields, type Reader } from './reader'
import { Refusal } from './refusal'

/**
 * One row of the table below: `accepted` pairs what a call sends with the value read from it,
 * while `refused` holds bare inputs, each of which must throw.
 */
type Case = [
  name: string,
  reader: Reader<unknown>,
  accepted: [sent: unknown, value: unknown][],
  refused: unknown[],
]

/**
 * `sku` has no fallback, so `{}` is refused, while a missing `num` becomes 1. In
 * `[{"sku":"7","more":1}]` the text "7" turns into 7 and `more` is dropped.
 */
const line = read.record({ sku: read.id(), num: read.whole(1, 9).or(1) })

// prettier-ignore
const cases: Case[] = [
  ['an id', read.id(), [['12', 12], [12, 12]], ['', 0, -1, 1.5, true, '1e3', '0x10', 'abc', [1], 2 ** 53]],
  ['an id or none', read.id().optional(), [['', undefined], ['0', undefined], [null, undefined]], ['abc', false]],
  ['ids', read.ids(3), [[[5, 16], [5, 16]], ['[5,"16"]', [5, 16]], ['5,16,5', [5, 16]], [{ 0: '5' }, [5]], [0, []], ['', []]],
    ['5,x', '[5', [[5]], { a: 5 }, true, '1,2,3,4']],
  ['ids that must be there', read.ids().required(), [[5, [5]]], ['', [], '[]', [0]]],
  ['a whole number', read.whole(0, 9), [['0', 0], [9, 9]], ['', 10, -1, 1.5]],
  ['a code', read.oneOf([1, 2]).optional(), [['2', 2], [0, undefined]], [3, true, [1]]],
  ['a code that may be 0', read.oneOf([0, 1]).or(1), [['0', 0], ['', 1]], [2]],
  ['an entry of a table', read.entryOf({ money: 'cents' }), [['money', 'cents']], ['constructor', '__proto__']],
  ['money', read.money(), [['1100.10', 110_010], [0.1 + 0.2, 30], [0, 0]], ['', -1, '1,000', 1e21, 'NaN', true]],
  ['a text', read.text(3), [[' 地板 ', '地板'], ['😀😀😀', '😀😀😀'], [12, '12'], [null, '']], ['实木地板', {}, true, 'a\0', '\ud83d']],
  ['a date', read.date(), [['2026/5/6', '2026-05-06'], ['', '']], ['2026-02-30', '2026-13-01', '明天', 20_260_506]],
  ['a time', read.dateTime(), [['2026-05-06 9:05', '2026-05-06 09:05:00']], ['2026-05-06 24:00']],
  ['a month', read.month(), [['2026-5', '2026-05']], ['2026-13']],
  ['a period', read.period(), [['2026-05-01,2026-05-06', ['2026-05-01', '2026-05-06']], ['2026-05-01~2026-05-06', ['2026-05-01', '2026-05-06']],
    [',', undefined], ['2026-05-06,', undefined]], ['2026-05-06,明天']],
  ['a stored path', read.storedPath(), [['stored-files/a.png', 'stored-files/a.png'], ['http://host:1/stored-files/a.png', 'stored-files/a.png']],
    ['stored-files/../data.db', 'https://evil.example/a.png', 'data:image/png;base64,AAAA']],
  ['records', read.list(line), [['[{"sku":"7","more":1}]', [{ sku: 7, num: 1 }]]], [[{}], [null], [{ sku: 7, num: 10 }]]],
]

test.each(cases)('%s', (_, reader, accepted, refused) => {
  for (const [sent, value] of accepted) expect(reader.read(sent, 'field')).toEqual(value)
  // Expecting the class `Refusal` keeps a stray TypeError inside a reader from passing as a
  // refusal; the JSON text tells which input of the row failed.
  for (const sent of refused) expect(() => reader.read(sent, 'field'), JSON.stringify(sent)).toThrow(Refusal)
})

test('a save leaves out what was not sent, empties what was sent empty, and drops what it does not know', () => {
  // `ifSent` is looked at before emptiness, so even the required `name` may be absent, though it
  // can't be sent blank.
  const fields = read.ifSent({
    name: read.text(4).called('姓名').required('请填写姓名'),
    remark: read.text(20),
    superior_id: read.id().or(0),
  })
  const sent = { remark: '', superior_id: '', role: 1 }
  // The strict comparison matters: `toEqual` would also accept `name: undefined`, which would
  // overwrite the stored name once spread over a record. The empty `superior_id` takes its
  // fallback 0.
  expect(readFields(fields, sent)).toStrictEqual({ remark: '', superior_id: 0 })
  // A lone blank counts as empty, and the words given to `required` then stand without the label.
  expect(() => readFields(fields, { name: ' ' })).toThrow('请填写姓名')
  // Seven characters exceed the four allowed; here the label from `called` begins the sentence.
  expect(() => readFields(fields, { name: '欧阳先生和太太' })).toThrow('姓名不能超过4个字')
})

// @vitest-environment node
import { expect, test } from 'vitest'
import { freshServers } from './clues/testing'

const { api, as } = freshServers()
const path = '/manage/basic/aptRemind'
const zhaoSan = 15

test('"24:00" is the next midnight, at which one message comes; nobody else changes the reminder', async () => {
  const zhao = await as(zhaoSan)
  const reminder = {
    id: '',
    type: 1,
    obj_id: 104,
    title: '冯四',
    remind_at: '2026-05-06 24:00',
    remark: '带样板',
  }
  // 09:00 of that day has already passed on the test's clock, so the same reminder is refused that
  // is accepted below with "24:00".
  expect(
    (await zhao.call(`${path}/addOrUpdate`, { ...reminder, remind_at: '2026-05-06 09:00' })).code,
  ).not.toBe(0)
  const { id } = await zhao.data<{ id: number }>(`${path}/addOrUpdate`, reminder)
  // The id is real, but it belongs to somebody else's reminder.
  expect((await (await as(7)).call(`${path}/addOrUpdate`, { ...reminder, id })).code).not.toBe(0)
  // The end of 6 May is stored as the start of 7 May.
  expect(await zhao.rows(`${path}/getPageList`)).toMatchObject([{ remind_at: '2026-05-07 00:00:00' }])
  expect((await zhao.detail(104)).is_remind).toBe(1)

  // Counts the messages whose subtitle is the reminder's title.
  const told = async () => (await zhao.messages(2)).filter(({ subtitle }) => subtitle === '冯四').length
  expect(await told()).toBe(0)
  api().server.clock.set('2026-05-07T00:01')
  // Asked twice on purpose: the second look must not bring a second message. The calls run one
  // after the other, as each is awaited.
  expect([await told(), await told()]).toEqual([1, 1])
  // Once its time has passed, the reminder no longer counts as open.
  expect(await zhao.data(`${path}/getPersonStat`)).toEqual({ valid_num: 0 })
})

test('a cloud call goes only to the number on record, and is noted with its recording', async () => {
  const [zhao, li] = [await as(zhaoSan), await as(5)]
  const call = '/framework/easemob/easemob/call'
  // The customer's side is named by obj_id; a phone number that differs from the one on record is
  // refused.
  expect((await zhao.call(`${call}?obj_type=1&obj_id=101&phone=13000000000`)).code).not.toBe(0)
  await zhao.data(`${call}?obj_type=1&obj_id=101&phone=13900000101`)
  expect((await zhao.rows('followLog/getPageList?clue_id=101'))[0]).toMatchObject({
    type: 2,
    file_urls: [expect.stringMatching(/\.wav$/)],
  })
  await li.data(`${call}?obj_type=2&obj_id=301&phone=13900000301`)
  // Here the number is right, and the same call worked for another colleague: it is refused
  // because of who calls.
  expect((await (await as(116)).call(`${call}?obj_type=2&obj_id=301&phone=13900000301`)).code).not.toBe(0)
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { Named } from '../../src/store/records/common'
import type { PartnerRecord, ReferrerRecord } from '../../src/store/records/sources'
import { freshServers } from './clues/testing'

/**
 * Role membership decides the cases below, so each id matters: 赵三 (15) sweeps for the pool, while
 * 李二 (5) does not.
 */
const { as } = freshServers()
const [wangYi, liEr, zhaoSan, zhouLiu] = [7, 5, 15, 18]
const region_ids = [310000, 310100, 310112]

// The recorder's id decides where the lead lands, although the leader is the one who finally
// supplies the number: follower 0 stands for the pool, otherwise the recorder holds the lead.
test.each([
  ['of a pool role goes to the pool', zhaoSan, { status: 1, follower_id: 0 }],
  ['of any other role becomes his own lead', liEr, { status: 2, follower_id: liEr }],
])('a sweep %s once it has a number', async (_, user, expected) => {
  const [recorder, leader] = [await as(user), await as(zhouLiu)]
  const visit = { name: '王阿姨', phone: '', region_ids, address: '3幢201' }
  // An empty phone is accepted here, and the visit then stays at status 1 because no lead can be
  // made of it yet.
  const { id } = await recorder.data<Named>('visit/addOrUpdate', { ...visit, house_area: '89' })
  expect(await recorder.data(`visit/detail?id=${id}`)).toMatchObject({ status: 1 })
  expect((await (await as(101)).call('visit/updateStatus', { id, update_status: 3 })).code).not.toBe(0)
  const edited = { ...visit, id, phone: '13900000101' }
  // A number that is already taken is refused, so the same edit has to come again with another
  // phone before a lead appears.
  expect((await recorder.call('visit/addOrUpdate', edited)).msg).toBe('手机号码重复')

  const { clue_id } = await leader.data<{ clue_id: number }>('visit/addOrUpdate', {
    ...edited,
    phone: '13700002222',
  })
  // The recorder reads the lead himself, which shows that he can still open it when it went to the
  // pool.
  const clue = await recorder.detail(clue_id)
  expect(clue).toMatchObject({ ...expected, name: '王阿姨', source_name: '扫楼' })
  // The address and the house area were entered on the visit only, so finding both values among
  // the lead's fields proves that they were carried over.
  expect(clue.field_groups.flatMap(group => group.group_fields.map(({ value }) => value))).toEqual(
    expect.arrayContaining(['3幢201', '89']),
  )
  // Once the lead exists, even its recorder can no longer edit the visit.
  expect((await recorder.call('visit/addOrUpdate', { ...edited, wechat: 'again' })).code).not.toBe(0)
})

test('the list of roles marks those whose sweeps go to the pool', async () => {
  const boss = await as(wangYi)
  await boss.data('visit/editPoolRole', { role_ids: '1,2' })
  // Matching an array checks its length too: exactly four roles, the two named ones first.
  expect(await boss.data('/account/user/role/list')).toMatchObject([
    { is_pool: 1 },
    { is_pool: 1 },
    { is_pool: 0 },
    { is_pool: 0 },
  ])
})

test('a partner is changed by who brought it in, logs its changes, and stays while it has leads', async () => {
  const [li, zhao] = [await as(liEr), await as(zhaoSan)]
  const form = { id: '', name: '新设计', clue_partner_tag_id: 2, user_id: 0, phone: '021' }
  const { id, tag_name } = await li.data<PartnerRecord>('partner/addOrUpdate', form)
  expect(tag_name).toBe('设计公司')
  // The refusal comes while 赵三 has no part in the partner; after the next save names him in
  // user_id, he may read, pin and finally delete it.
  expect((await zhao.call('partner/delete', { id })).code).not.toBe(0)
  await li.data('partner/addOrUpdate', { ...form, id, user_id: zhaoSan })
  // The log is read newest first.
  expect(await zhao.data(`partner/getRecordList?id=${id}`)).toMatchObject([
    { content: '修改了引入人' },
    { content: '创建了合作伙伴' },
  ])

  // This one lead is behind both the clue_count of 1 and the refused deletion; moving it to
  // another source further down releases the partner.
  const clue = await li.add({ source_id: 35, source_rel_id: id })
  await zhao.data('partner/updateStatus', { id, is_top: 1 })
  expect((await zhao.rows<PartnerRecord>('partner/getPageList?sort_type=2'))[0]).toMatchObject({
    id,
    is_top: 1,
    clue_count: 1,
    import_name: '赵三',
  })
  expect((await zhao.call('partner/delete', { id })).msg).toContain('已关联')
  await li.edit(clue, { source_id: 31, source_rel_id: 0 })
  await zhao.data('partner/delete', { id })
  expect((await (await as(wangYi)).call('partner/deleteTag', { id: 1 })).code).not.toBe(0)
})

test("referrers are their owner's, and lose a type that is deleted", async () => {
  const [zhao, boss] = [await as(zhaoSan), await as(wangYi)]
  // Name and type are joined into one string, so '老张保安' turns into plain '老张' once the type is
  // gone, and toContain compares whole entries.
  const names = async (type: number) =>
    (await zhao.rows<ReferrerRecord>(`referrer/getList?type=${type}`)).map(
      ({ name, tag_name }) => name + tag_name,
    )
  const type = await boss.data<Named>('referrer/addOrUpdateTag', { name: '保安' })
  await zhao.data('referrer/addOrUpdate', { name: '老张', phone: '1370000', clue_referrer_tag_id: type.id })
  expect(await names(1)).toContain('老张保安')
  expect(await names(2)).toEqual(await names(1))
  await boss.data('referrer/deleteTag', { id: type.id })
  expect(await names(1)).toContain('老张')
})

test("a manager finds as many won customers behind his team's referrers as their rows say", async () => {
  const manager = await as(zhouLiu)
  const withDeals = (await manager.rows<ReferrerRecord>('referrer/getList?type=2')).filter(
    ({ customer_count }) => customer_count,
  )
  // Without a referrer that has won customers the loop would check nothing and the test would pass
  // idly.
  expect(withDeals).not.toEqual([])
  for (const { id, customer_count } of withDeals) {
    const query = `data_type=1&is_deal=1&source_type_id=2&source_id=${id}`
    expect(await manager.rows(`/manage/customer/mall/getList?${query}`)).toHaveLength(customer_count)
  }
})

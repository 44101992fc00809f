// @vitest-environment node
import { expect, test } from 'vitest'
import type { PageData } from '../../src/store/records/common'
import { ReviewType, SettingType } from '../../src/utils/purchase-codes'
import { contracts } from '../model/contracts'
import { customers } from '../model/customers'
import { referrers } from '../model/referrers'
import { freshServers } from './clues/testing'

const { api, as } = freshServers()

const [wangYi, leaver, heir] = [7, 5, 16]
const leave = async (id: number) => (await as(wangYi)).data('/account/user/index/updateStatus', { id })

test('the heir of a leaver has his leads, customers, dealers and referrers in every list and count', async () => {
  const { db } = api().server
  const [boss, successor] = [await as(wangYi), await as(heir)]
  const idsOf = async (desk: typeof boss, path: string) =>
    (await desk.rows<{ id: number }>(`${path}&size=999`)).map(({ id }) => id)
  async function heldBy(user_id: number) {
    const totalOf = async (path: string) => (await boss.data<PageData<unknown>>(path)).total
    const { accumulate } = await boss.data<{ accumulate: { clue_num: number; client_num: number } }>(
      `/manage/basic/stat/getDealAnalyseBrief?user_ids=${user_id}`,
    )
    const dealers = await boss.rows<{ sale?: { id: number } }>('/account/company/dealer/list?size=999')
    return [
      await totalOf(`index/getPageList?list_type=2&resign_uid=${user_id}`),
      await totalOf(`/manage/customer/mall/getList?data_type=2&resign_uid=${user_id}`),
      accumulate.clue_num,
      accumulate.client_num,
      dealers.filter(({ sale }) => sale?.id === user_id).length,
      referrers(db).list({ owner_id: user_id }).length,
    ]
  }
  const [left, had] = [await heldBy(leaver), await heldBy(heir)]
  expect(left).not.toContain(0)
  const ofHisCustomers = contracts(db).list(
    { company_id: 12 },
    ({ customer_id }) => customers(db).get(customer_id)!.follow_id === leaver,
  )

  await leave(leaver)
  await boss.data('/account/user/index/addInheritedData', { resign_uids: [leaver], inherit_uid: heir })

  expect(await heldBy(leaver)).toEqual([0, 0, 0, 0, 0, 0])
  expect(await heldBy(heir)).toEqual(had.map((count, place) => count + left[place]!))
  // The contracts keep their signer, and come along with their customers.
  expect(await idsOf(successor, '/manage/contract/mall/getList?data_type=1')).toEqual(
    expect.arrayContaining(ofHisCustomers.map(({ id }) => id)),
  )
  for (const [type, kind] of [
    [3, '线索'],
    [7, '客户'],
    [11, '经销商'],
  ] as const)
    expect((await successor.messages(type))[0]!.title).toBe(`您接手了离职员工的${kind}`)
})

test('a leaver drops out of the settings that name him, and his reviews fall to the administrators', async () => {
  const [boss, leader] = [await as(wangYi), 18]
  await boss.data('/manage/purchase/setting/update', {
    type: SettingType.businessReview,
    value: { review_type: ReviewType.persons, reviewer: [leader] },
  })
  await boss.data('/manage/purchase/policies/addOrUpdate', { region_ids: [330000], user_ids: [leader] })
  await boss.data('/manage/integral/staffSetting/addOrUpdate', {
    name: '销售',
    integral_setting_ids: [1],
    department_ids: [],
    user_ids: [leader],
  })
  const settings = [
    '/manage/purchase/setting/getList?business_type=2',
    '/manage/purchase/policies/getList',
    '/manage/integral/staffSetting/list',
  ]
  const nameHim = () =>
    Promise.all(settings.map(async path => JSON.stringify(await boss.data(path)).includes('周六')))
  const ownSteps = () => boss.data<string[]>('/manage/purchase/index/getUserPermission')
  expect(await nameHim()).toEqual([true, true, true])
  expect(await ownSteps()).not.toContain('business_review')

  await leave(leader)
  expect(await nameHim()).toEqual([false, false, false])
  expect(await ownSteps()).toContain('business_review')
})

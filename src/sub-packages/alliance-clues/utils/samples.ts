/*
 * Holds fixed records in the shapes that the shared card and timeline components take, next to
 * plain rows of titles and values. Nearly all of it is literal; only the last two exports draw on
 * the settings, which they read once, when the module loads.
 */
import type { CardRecord } from '@/components/page-list/card'
import type { TimelineDay } from '@/components/time-line/time-line'
import { settings } from '@/settings'

// The alliance screens are a preview: all that they show stands here, and nothing is loaded or saved.

export const pools = [{ title: '林晓的共享池' }, { title: '何远的共享池' }]

export const poolCounters = [
  { name: '未抢单', num: 1255, day_num: 1 },
  { name: '已抢单', num: 235, day_num: 5 },
  { name: '由我提供', num: 256, day_num: 2 },
  { name: '无效', num: 134, day_num: 3 },
]

/**
 * `satisfies` checks the record against the card's type and still keeps the narrower type of the
 * literal.
 */
export const allianceClueSample = {
  id: '1',
  name: '许女士',
  typeName: 'TOC业主',
  isTop: 1,
  address: '省市区+小区+详细地址',
  statusName: '未抢单',
  updated: '2020-11-23 09:30',
  source: '青禾地板城东店',
  gain: '17',
  deal: '0',
  isMoreShow: true,
} satisfies CardRecord & { statusName: string }

export const poolClue = {
  name: '许女士',
  updated_at: '2021-12-22 14:40:23',
  phone: '13900000000',
  wechat: 'xu_home',
}

export const poolClueRows = [
  { title: '线索类型', value: 'tob经销商' },
  { title: '第一联系人', value: '许女士' },
  { title: '微信', value: '无' },
  { title: '客户级别', value: '一般客户' },
  { title: '线索来源', value: '一般客户' },
  { title: '跟进人', value: '何远' },
  { title: '跟进时间', value: '2021-02-06 20:15:12' },
  { title: '创建人', value: '林晓' },
  { title: '线索创建时间', value: '2021-02-06 20:15:12' },
  { title: '最后更新时间', value: '2021-02-06 20:15:12' },
]

/**
 * Gives three days with three, one and one entries. The ids run from 1 to 5 across the days, so
 * they stay unique in the whole timeline, while the date and text are the same throughout.
 */
export const shareRecords: TimelineDay[] = [[1, 2, 3], [4], [5]].map(ids => ({
  createdMonth: '12',
  createdDay: '23',
  list: ids.map(id => ({
    id,
    creator: '超级管理员',
    desc: '跟进阶段修改为[初次沟通打电话]',
    createTime: '16:31',
  })),
}))

/**
 * The `role_status` of a leader; the other members below have 0.
 */
export const LEADER = 1

export const allianceMembers = [
  {
    store_picture: '/tiles/dealer.svg',
    store_name: '青禾地板城东店',
    role_name: '盟主',
    role_status: LEADER,
    store_manager: '林晓',
  },
  {
    store_picture: '/tiles/product.svg',
    store_name: '远山木门',
    role_name: '店员',
    role_status: 0,
    store_manager: '何远',
  },
  {
    store_picture: '/tiles/cleanbuild.svg',
    store_name: '明川瓷砖',
    role_name: '店员',
    role_status: 0,
    store_manager: '苏晴',
  },
]

export const shownMember = { store_name: `${settings.companyWord}家居`, store_manager: '林晓' }
export const sharingCompany = settings.operator.company

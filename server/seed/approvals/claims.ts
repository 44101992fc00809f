/*
 * Files the expense claims of both demonstration companies and describes the approval run that
 * each one needs. A story says who claimed, how long ago and how it ended, and its place in the
 * list picks the expense that goes with it. Only the claims are written here; the runs are handed
 * back for the caller to play.
 */
import { ApprovalKind, RunStatus } from '../../../src/utils/approval-codes'
import { toCents } from '../../../src/utils/money'
import type { Seeding } from '../../frame/api'
import { day, daysFrom, stamp } from '../../frame/time'
import { addClaim } from '../../model/claims'
import { atWork, inTurn } from '../customers'
import { brand, store } from '../organisation'
import type { PastRun } from './past-runs'

const { waiting, inProgress, passed, refused, revoked } = RunStatus

/** Each with its use and its amount in yuan. */
const expenses = [
  [1, 186.5, '上门量房往返打车，两趟'],
  [2, 528, '请设计师和工长吃饭，谈明年的合作'],
  [4, 360, '给客户寄三层实木小样和色卡'],
  [5, 450, '六楼没有电梯，临时请了两位师傅搬运，已和客户说明这部分费用由门店承担'],
  [3, 2368, '到常州工厂验货：高铁往返和两晚住宿'],
  [6, 12_800, '周末小区团购会的场地、展架和礼品'],
  [7, 96.8, ''],
] as const

/**
 * What a story leaves out is filled in by seedClaims: the brand as company, 0 as customer and one
 * voucher. The id is that of the claim, while run.id is that of its approval run.
 */
interface ClaimStory {
  id?: number
  company_id?: number
  by: number
  ago: number
  status: RunStatus
  customer_id?: number
  vouchers?: number
  run?: Pick<PastRun, 'id' | 'opinion' | 'copied_ids' | 'unread_ids'>
}

/**
 * New stories belong at the end: one put in the middle would shift the expense, the date and the
 * vouchers' amount of all that follow.
 */
const stories: ClaimStory[] = [
  {
    id: 71,
    by: 5,
    ago: 4,
    status: refused,
    customer_id: 101,
    vouchers: 3,
    run: { id: 405, opinion: '第三张凭证不是本次的行程' },
  },
  { id: 72, by: 5, ago: 0, status: waiting, customer_id: 101, vouchers: 2, run: { id: 401 } },
  { by: 16, ago: 15, status: passed, customer_id: 101, run: { opinion: '同意' } },
  { by: 16, ago: 7, status: inProgress, customer_id: 101 },
  { by: 5, ago: 11, status: revoked, customer_id: 101 },
  { by: 5, ago: 22, status: passed },
  { by: 15, ago: 9, status: passed },
  { by: 18, ago: 3, status: passed, run: { unread_ids: [16] } },
  { by: 7, ago: 6, status: refused, run: { opinion: '发票抬头不对，换开后再提交' } },
  { by: 7, ago: 13, status: passed },
  // More than a page of them waits for the owner.
  ...[101, 102, 104, 18, 107, 109, 112, 116].map((by, place) => ({ by, ago: 7 + place, status: waiting })),
  { company_id: store, by: 32, ago: 1, status: waiting, customer_id: 401 },
  { company_id: store, by: 32, ago: 5, status: passed, run: { copied_ids: [7], unread_ids: [7] } },
  { company_id: store, by: 32, ago: 12, status: refused, run: { opinion: '请补上发票' } },
  { company_id: store, by: 30, ago: 8, status: passed },
]

/** Files the claims, and answers with the runs that they need. */
export const seedClaims = (seeding: Seeding): PastRun[] =>
  stories.map(({ id, company_id = brand, by, ago, status, customer_id = 0, vouchers = 1, run }, turn) => {
    // There are fewer expenses than stories, so the list is gone through more than once.
    const [usage_id, yuan, remark] = inTurn(expenses, turn)!
    const { now } = atWork(seeding, by, ago, turn)
    const { id: record_id, created_at } = addClaim(seeding.db, {
      id,
      company_id,
      user_id: by,
      customer_id,
      usage_id,
      cents: toCents(yuan),
      occur_at: day(daysFrom(now, -1 - (turn % 3))),
      remark,
      voucher_paths: Array.from({ length: vouchers }, (_, variant) => seeding.picture('paper', variant)),
      created_at: stamp(now),
    })
    // The run's own fields come last. The id among them can't clash with the claim's, which is
    // passed on as record_id: claim 71 has run 405.
    return { company_id, kind: ApprovalKind.claim, record_id, applicant_id: by, created_at, status, ...run }
  })

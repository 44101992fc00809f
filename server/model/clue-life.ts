import { AssignType, ClueStatus, ListType, SystemTagType } from '../../src/utils/clue-codes'
import { Task } from '../../src/utils/task-codes'
import { refuse, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import { stamp } from '../frame/time'
import { bySystem, type Acting } from './acting'
import { announceInPool, tellAssigned, tellOfClue } from './clue-messages'
import { recycleTime, rulesOf } from './clue-rules'
import { assignments, blankClue, clues, clueStatusNames, type Clue, type Household } from './clues'
import { createCustomerFromClue, customerWithMobile } from './customers'
import { logOperation } from './operation-log'
import { colleague, mayUse, memberOf, namesOf, staffOf } from './organisation'
import { rewardClueWork } from './rewards'
import { chosenTag } from './system-tags'
import { buyersOf } from './trade'

// Every way in which a lead's status or follower changes. Whether the user may ask for it is told by clue-access.
//
//   pooled ──grab, assign──► followed ──convert──► converted
//      ▲                      │ │ ▲
//      └──return, recycle─────┘ ▼ │ activate
//                             invalid

/** Changes a lead and writes into its log what was done. */
export function changeClue(
  acting: Acting,
  clue: Clue,
  changes: Partial<Clue>,
  content: string,
  desc: string[] = [],
): Clue {
  const { db, now } = acting
  const at = stamp(now)
  const moved = changes.status !== undefined && changes.status !== clue.status
  clues(db).update(clue.id, { ...changes, updated_at: at, status_at: moved ? at : clue.status_at })
  logOperation(acting, 'clue', clue, content, desc)
  return clues(db).get(clue.id)!
}

export function expectStatus({ status }: Clue, ...allowed: number[]): void {
  if (!allowed.includes(status)) throw refuse(`该线索${clueStatusNames[status]}，不能进行此操作`)
}

export const clueWithPhone = (db: Database, company_id: number, phone: string): Clue | undefined =>
  phone ? clues(db).find({ company_id, phone }) : undefined

export const withReaders = (clue: Clue, ...user_ids: number[]): number[] => [
  ...new Set([...clue.reader_ids, ...user_ids.filter(Boolean)]),
]

const followedBy = ({ db, now }: Acting, clue: Clue, follower_id: number): Partial<Clue> => ({
  status: ClueStatus.followed,
  follower_id,
  helper_ids: clue.helper_ids.filter(id => id !== follower_id),
  followed_at: '',
  recycle_time: recycleTime(db, clue.company_id, now),
})

const pooled = (clue: Clue): Partial<Clue> => ({
  status: ClueStatus.pooled,
  follower_id: 0,
  helper_ids: [],
  reader_ids: withReaders(clue, clue.follower_id, ...clue.helper_ids),
  top_user_ids: [],
  recycle_time: '',
})

function defaultHelpers(db: Database, { company_id, type, creator_id }: Clue): number[] {
  const { add_helper, helper_rules } = rulesOf(db, company_id)
  const rule = helper_rules[type]
  if (!add_helper || !rule?.auto_assign || !rule.auto_user_ids.includes(creator_id)) return []
  return staffOf(db, company_id)
    .filter(member => rule.user_ids.includes(member.user_id) && mayUse(db, member, 'clue_use'))
    .map(({ user_id }) => user_id)
}

type NewClue = Household & Pick<Clue, 'type' | 'source_id' | 'source_rel_id'>

/** A new lead, which its creator follows or which goes to the pool. */
export function createClue(
  acting: Acting,
  company_id: number,
  entered: NewClue,
  to: 'creator' | 'pool',
  content = '创建了线索',
): Clue {
  const { db, now, user } = acting
  const clue = clues(db).insert({ ...blankClue(company_id, user.id, stamp(now)), ...entered })
  if (to === 'pool') announceInPool(db, now, clue, '暂时无人跟进')
  const helped = { ...clue, helper_ids: defaultHelpers(db, clue) }
  const created =
    to === 'creator'
      ? changeClue(acting, clue, followedBy(acting, helped, user.id), content)
      : changeClue(acting, clue, {}, content, ['流入公海'])
  rewardClueWork(acting, Task.newClue, created)
  return created
}

/** Somebody entered the number of a lead that is known already. */
export function noteRepeat(call: Call, clue: Clue): void {
  const repeat_add_num = clue.repeat_add_num + 1
  const changes = { repeat_add_num, reader_ids: withReaders(clue, call.user.id) }
  changeClue(call, clue, changes, '再次录入了该线索', [`第${repeat_add_num + 1}次留资`])
}

export function grab(call: Call, clue: Clue): void {
  const { db, company, user } = call
  expectStatus(clue, ClueStatus.pooled)
  const unfollowed = {
    company_id: company.id,
    follower_id: user.id,
    status: ClueStatus.followed,
    followed_at: '',
  }
  if (rulesOf(db, company.id).grab_limit && clues(db).find(unfollowed))
    throw refuse('您还有未跟进的线索，跟进后才能抢单')
  changeClue(call, clue, followedBy(call, clue, user.id), '从公海抢单')
  rewardClueWork(call, Task.grabClue, clue)
}

function noteAssignment({ db, company, user }: Call, clue: Clue, type: number, receiver_id: number): void {
  assignments(db).insert({ company_id: company.id, user_id: user.id, clue_id: clue.id, type, receiver_id })
}

export function assignToColleague(call: Call, clue: Clue, type: number, user_id: number): void {
  const { db, company, member } = call
  expectStatus(clue, ClueStatus.pooled, ClueStatus.followed)
  const receiver = colleague(db, company.id, user_id, 'clue_use')
  if (user_id === clue.follower_id) throw refuse(`该线索已由${receiver.name}跟进`)
  // Taking a lead from the pool for oneself has the limits of grabbing, whatever it is called.
  if (user_id === member.user_id && clue.status === ClueStatus.pooled) return grab(call, clue)
  const changes = { ...followedBy(call, clue, user_id), reader_ids: withReaders(clue, clue.follower_id) }
  changeClue(call, clue, changes, '指派了线索', [`指派给${receiver.name}`])
  noteAssignment(call, clue, type, user_id)
  tellAssigned(call, clue, user_id)
}

/** The company with this id, while it is a dealer of the other. */
export const dealerOf = (db: Database, company_id: number, dealer_id: number) =>
  buyersOf(db, { id: company_id }).find(({ id }) => id === dealer_id)

/** The lead goes to the dealer's pool with its history; the marks that mean something only here are taken off. */
export function assignToDealer(call: Call, clue: Clue, dealer_id: number): void {
  const { db, now, company } = call
  expectStatus(clue, ClueStatus.pooled, ClueStatus.followed)
  const dealer = dealerOf(db, company.id, dealer_id)
  if (!dealer) throw refuse('该企业不是您的下游企业')
  if (clueWithPhone(db, dealer.id, clue.phone)) throw refuse(`“${dealer.name}”已有该手机号的线索`)
  const changes: Partial<Clue> = {
    ...pooled(clue),
    company_id: dealer.id,
    reader_ids: [],
    tag_ids: [],
    stages: [],
    decorate_cdt_id: 0,
  }
  const handed = changeClue(call, clue, changes, '指派了线索', [`指派给${dealer.name}`])
  noteAssignment(call, clue, AssignType.company, dealer.id)
  announceInPool(db, now, handed, `${company.name} 指派给贵公司`)
}

/** What somebody who left still held goes to his heir, in the status that it has. */
export function inheritClue(call: Call, id: number, heir_id: number): void {
  const clue = clues(call.db).get(id)!
  const followed = followedBy(call, clue, heir_id)
  const changes =
    clue.status === ClueStatus.followed ? followed : { follower_id: heir_id, helper_ids: followed.helper_ids }
  const nameOf = namesOf(call.db, clue.company_id)
  changeClue(call, clue, changes, '分配了离职员工的线索', [
    `${nameOf(clue.follower_id)} → ${nameOf(heir_id)}`,
  ])
}

export function returnToPool(call: Call, clue: Clue): void {
  expectStatus(clue, ClueStatus.followed)
  changeClue(
    call,
    clue,
    { ...pooled(clue), reader_ids: withReaders(clue, clue.follower_id, call.user.id) },
    '退回公海',
  )
}

/** Leads that weren't followed up in time return to the pool; those of people who left wait for their heirs. */
export function recycleOverdue({ db, now, company }: Call): void {
  const system = bySystem({ db, now })
  const overdue = clues(db).list(
    { company_id: company.id, status: ClueStatus.followed, recycle_time: { between: ['0', stamp(now)] } },
    ({ follower_id }) => memberOf(db, company.id, follower_id)?.status === 1,
  )
  for (const clue of overdue) {
    changeClue(system, clue, pooled(clue), '超时未跟进，回收至公海')
    tellOfClue(db, now, clue, clue.follower_id, {
      title: '线索已回收',
      subtitle: '超时未跟进，已退回公海',
      listType: ListType.pool,
      notice: 'recycle_remind',
    })
  }
}

/** After the company changed its days, every lead gets the new time in full, so that none is lost at once. */
export function restartRecycling({ db, now, company }: Call): void {
  const recycle_time = recycleTime(db, company.id, now)
  for (const { id } of clues(db).list({ company_id: company.id, status: ClueStatus.followed }))
    clues(db).update(id, { recycle_time })
}

/** The lead becomes a customer of its follower; answers with the customer's id. */
export function convert(call: Call, clue: Clue): number {
  const { db, company } = call
  expectStatus(clue, ClueStatus.followed)
  const known = customerWithMobile(db, company.id, clue.phone)
  if (known) {
    const follow_name = namesOf(db, company.id)(known.follow_id)
    const client_info = { name: known.name, mobile: known.mobile, follow_name }
    throw refuse('该手机号已是客户，不能重复转化', 1, { client_info })
  }
  changeClue(call, clue, { status: ClueStatus.converted, recycle_time: '' }, '转化为客户')
  rewardClueWork(call, Task.convertClue, clue)
  return createCustomerFromClue(call, clue).id
}

export function invalidate(call: Call, clue: Clue, tag_id: number, remark: string): void {
  expectStatus(clue, ClueStatus.followed)
  const reason = chosenTag(call.db, call.company.id, SystemTagType.invalidReason, tag_id, '请选择无效类型')
  const changes = { status: ClueStatus.invalid, invalid_tag_id: reason.id, recycle_time: '' }
  changeClue(call, clue, changes, remark ? `转为无效：${remark}` : '转为无效', [reason.name])
}

export function activate(call: Call, clue: Clue): void {
  expectStatus(clue, ClueStatus.invalid)
  const stayed = memberOf(call.db, clue.company_id, clue.follower_id)?.status === 1
  const changes = followedBy(call, clue, stayed ? clue.follower_id : call.user.id)
  changeClue(call, clue, { ...changes, invalid_tag_id: 0 }, '激活了线索')
  rewardClueWork(call, Task.activateClue, clue)
}

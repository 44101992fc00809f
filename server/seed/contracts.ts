/*
 * Gives customers contracts and payments by replaying what happened to them through the model's
 * own functions, not by inserting finished rows. A `Story` says how a contract ended up, and
 * `tell` acts it out: create, approve, collect, waive, then set the stage. Stories with fixed ids
 * come first; then many other customers get one made up from their age and a running turn. As this
 * writes events out of order, the last step sets each customer's `updated_at` again.
 */
import type { ContractField } from '../../src/store/records/contracts'
import { CollectionStatus, ContractStatus } from '../../src/utils/contract-codes'
import { toCents } from '../../src/utils/money'
import type { Seeding } from '../frame/api'
import { latestFirst } from '../frame/pages'
import { day } from '../frame/time'
import type { Acting } from '../model/acting'
import { bookCollection, collectionRun, createCollection } from '../model/collections'
import { communityName } from '../model/communities'
import {
  blankTerms,
  contractRun,
  contracts,
  createContract,
  setStage,
  signWithoutApproval,
  waive,
  type Contract,
  type ContractTerms,
} from '../model/contracts'
import { customerEvents } from '../model/customer-events'
import { customers, type Customer } from '../model/customers'
import { groupedBy } from '../model/lists'
import { staffOf } from '../model/organisation'
import { atWork, inTurn } from './customers'
import { brand, store } from './organisation'
import { decorator, platform } from './special-companies'

export const after = ['customers']

/**
 * `submit` and `tell` compare these by size: `signed` must be lower than the three stages after it
 * and higher than the four before it.
 */
const { draft, inApproval, refused, revoked, signed, inExecution, finished, terminated } = ContractStatus
const [contractApprover, collectionApprover] = [7, 18]
const DAY = 86_400_000

/** A contract with all that has happened to it. Amounts are in yuan, times in days before today. */
interface Story {
  /**
   * Given only for contracts that need a known number.
   */
  id?: number
  customer: Customer
  /**
   * The customer's follower if left out.
   */
  signer?: number
  title?: string
  yuan: number
  status: number
  signedAgo: number
  /** When it reached its stage. */
  stagedAgo?: number
  /**
   * In yuan, let off when the contract reaches its stage.
   */
  waived?: number
  /**
   * Spread last into the new contract, so they win over the title, type and extra fields that
   * `tell` works out.
   */
  terms?: Partial<ContractTerms>
  /**
   * A payment without a status counts as passed and is booked.
   */
  paid?: { id?: number; yuan: number; ago: number; status?: number; reason?: string; file_paths?: string[] }[]
}

const serviceFields = ({ db }: Seeding, { community_id, address }: Customer): ContractField[] => [
  {
    name: '服务小区/乡村',
    field: 'garden',
    type: 2,
    value: communityName(db, community_id),
    obj_id: community_id ? [community_id] : [],
  },
  { name: '详细地址', field: 'address', type: 1, value: address, obj_id: [] },
]

/** Only the brand puts contracts and collections through approval. */
function submit(acting: Acting, contract: Contract, status: number): void {
  // For other companies the status is ignored here, and the contract is signed at once.
  if (contract.company_id !== brand) return signWithoutApproval(acting, contract)
  // The approver acts at the same moment as the signer; only the user differs.
  const approver = { ...acting, user: { id: contractApprover } }
  // Approval has to start before it can be refused, revoked or passed. A story that is still in
  // approval stops after this line.
  contractRun.started(acting, contract.id)
  if (status === refused) contractRun.refused(approver, contract.id, '折扣超出权限，请重新报价')
  if (status === revoked) contractRun.revoked(acting, contract.id)
  // Later stages pass through here too, since a contract is signed before it is carried out,
  // finished or terminated.
  if (status >= signed) contractRun.passed(approver, contract.id)
}

/**
 * The order of the steps matters: payments and the waiver come before the stage, so a contract is
 * finished only after its money is settled. `turn` varies the times of day and the kinds of
 * payment.
 */
export function tell(seeding: Seeding, story: Story, turn = 0): void {
  const { customer, signer = customer.follow_id, status, signedAgo, stagedAgo = signedAgo, terms } = story
  const { company_id, id: customer_id } = customer
  // The same day and turn give the same moment, so signing and approval share one time.
  const on = (daysAgo: number, user_id = signer) => atWork(seeding, user_id, daysAgo, turn)
  // Needed before the terms are spread, because only type 1 carries the service fields.
  const type = terms?.type ?? 1
  const contract = createContract(on(signedAgo), {
    ...blankTerms,
    id: story.id,
    company_id,
    customer_id,
    title: story.title ?? '',
    type,
    sign_id: signer,
    sign_at: day(on(signedAgo).now),
    money: toCents(story.yuan),
    extra_fields: type === 1 ? serviceFields(seeding, customer) : [],
    ...terms,
  })
  if (status !== draft) submit(on(signedAgo), contract, status)

  // `status` inside this loop is the payment's and hides the contract's, which is used again after
  // it.
  for (const {
    id,
    yuan,
    ago,
    status = CollectionStatus.passed,
    reason = '',
    file_paths = [],
  } of story.paid ?? []) {
    const payment = createCollection(on(ago), {
      id,
      company_id,
      contract_id: contract.id,
      customer_id,
      money: toCents(yuan),
      type: inTurn([5, 3, 4, 6, 5, 2], turn + ago)!,
      return_time: day(on(ago).now),
      file_paths,
      remark: '',
    })
    // A payment that is still waiting matches none of these cases and stays as it was created.
    if (status === CollectionStatus.passed) bookCollection(on(ago), payment.id)
    if (status === CollectionStatus.refused)
      collectionRun.refused(on(ago, collectionApprover), payment.id, reason)
    if (status === CollectionStatus.revoked) collectionRun.revoked(on(ago), payment.id)
  }

  // Reads the stored row at each call, so `setStage` gets the contract as it stands after the
  // waiver.
  const current = () => contracts(seeding.db).get(contract.id)!
  if (story.waived) waive(on(stagedAgo), current(), toCents(story.waived))
  if (status > signed) setStage(on(stagedAgo), current(), status)
}

function knownStories(seeding: Seeding): Story[] {
  const known = (id: number) => customers(seeding.db).get(id)!
  const customer = known(101)
  // Counts from the end of the follower's list, passing over the last three. It must hold at least
  // 4 + `place` customers, because a missing one would only show up as undefined later.
  const latestOf = (follow_id: number, place = 0) =>
    customers(seeding.db)
      .list({ company_id: brand, follow_id })
      .at(-4 - place)!
  const papers = { basics_file_paths: [0, 1].map(variant => seeding.picture('paper', variant)) }
  const file_paths = [seeding.picture('paper', 2)]
  // Renamed because the contract statuses above already use these names.
  const { inApproval: waiting, refused: turnedDown, revoked: takenBack } = CollectionStatus
  // The sums of a finished contract must add up: 207 has 10,000 + 8,500 paid and 100 waived of
  // 18,600. In 206 only the 10,000 is booked, as the other two payments were revoked and refused.
  return [
    {
      id: 207,
      customer,
      title: '客厅三层实木地板',
      yuan: 18_600,
      status: finished,
      signedAgo: 100,
      stagedAgo: 3,
      waived: 100,
      paid: [
        { id: 305, yuan: 10_000, ago: 99 },
        { id: 306, yuan: 8500, ago: 70 },
      ],
    },
    {
      id: 208,
      customer,
      title: '阳台户外木塑地板',
      yuan: 8000,
      status: terminated,
      signedAgo: 60,
      stagedAgo: 2,
      paid: [{ id: 307, yuan: 3000, ago: 58 }],
    },
    {
      id: 206,
      customer,
      signer: 5,
      title: '全屋实木地板',
      yuan: 30_000,
      status: inExecution,
      signedAgo: 20,
      stagedAgo: 4,
      terms: { ...papers, remark: '含踢脚线和旧地板拆除' },
      paid: [
        { id: 304, yuan: 10_000, ago: 19, file_paths },
        { id: 303, yuan: 5000, ago: 8, status: takenBack },
        { id: 302, yuan: 12_000, ago: 2, status: turnedDown, reason: '金额有误', file_paths },
      ],
    },
    { id: 201, customer, title: '书房木饰面', yuan: 6800, status: draft, signedAgo: 5 },
    {
      id: 202,
      customer,
      signer: 5,
      title: '楼梯踏步板',
      yuan: 38_600,
      status: inApproval,
      signedAgo: 6,
      terms: { ...papers, is_first: 2, first_price: toCents(5000), pay_type: 5, pay_file_paths: file_paths },
    },
    { id: 203, customer, title: '儿童房软木地板', yuan: 9900, status: refused, signedAgo: 7 },
    {
      id: 204,
      customer,
      title: '地板保养套餐',
      yuan: 1280,
      status: revoked,
      signedAgo: 8,
      terms: { type: 4 },
    },
    {
      id: 209,
      customer: known(102),
      title: '办公区强化地板',
      yuan: 52_000,
      status: signed,
      signedAgo: 10,
      terms: { type: 3 },
    },
    {
      id: 210,
      customer: latestOf(15),
      title: '两居室强化地板',
      yuan: 12_800,
      status: inApproval,
      signedAgo: 1,
    },
    {
      id: 211,
      customer: known(301),
      title: '湖滨小区全屋多层实木',
      yuan: 26_400,
      status: signed,
      signedAgo: 3,
      paid: [{ id: 301, yuan: 8000, ago: 1, status: waiting, file_paths }],
    },

    // The owner has something under every tab of his own lists.
    {
      customer: latestOf(7),
      title: '复式楼全屋人字拼',
      yuan: 128_000,
      status: inExecution,
      signedAgo: 5,
      paid: [
        { yuan: 38_400, ago: 4 },
        { yuan: 20_000, ago: 3, status: takenBack },
        { yuan: 30_000, ago: 2, status: turnedDown, reason: '转账凭证看不清，请重新上传' },
        { yuan: 25_600, ago: 0, status: waiting },
      ],
    },
    { customer: latestOf(7, 1), yuan: 15_800, status: draft, signedAgo: 0 },
    { customer: latestOf(7, 2), yuan: 21_500, status: revoked, signedAgo: 9 },
    { customer: latestOf(7, 3), title: '样板间地板', yuan: 46_000, status: inApproval, signedAgo: 2 },
  ]
}

const titles = [
  '全屋实木地板',
  '卧室多层实木地板',
  '',
  '强化地板及踢脚线',
  '地暖专用三层实木地板（含找平、辅料和安装）',
  '',
]
/**
 * With 17 totals and 6 titles, a pair comes back only after 102 turns.
 */
const totals = [
  12_800, 880, 38_600, 1680, 23_450.5, 2990, 3600, 4280, 56_000, 5400, 6880, 7600, 8888, 9360, 10_500, 11_200,
  17_999,
]

/** The older a contract, the more of it is paid. */
function ordinaryStory(seeding: Seeding, customer: Customer, turn: number): Story {
  const age = Math.floor((seeding.now.getTime() - Date.parse(customer.created_at)) / DAY)
  // Taking nine tenths of the age keeps the contract from being older than its customer: 100 days
  // give 90.
  const signedAgo = Math.floor(age * 0.9)
  const yuan = inTurn(totals, turn)!
  // Three tenths, paid the day after signing, or today if it was signed today.
  const deposit = { yuan: Math.round(yuan * 0.3), ago: Math.max(0, signedAgo - 1) }
  const story = { customer, title: inTurn(titles, turn), yuan, signedAgo, terms: termsOf(customer, turn) }
  if (signedAgo < 15) return { ...story, status: signed, paid: turn % 4 === 1 ? [] : [deposit] }
  // Carried out from a week after signing. Every fifth turn stays at this stage however old it is.
  if (signedAgo < 50 || turn % 5 === 0)
    return { ...story, status: inExecution, stagedAgo: signedAgo - 7, paid: [deposit] }
  // At least 50 days have passed by now, so this is 10 or more.
  const stagedAgo = signedAgo - 40
  if (turn % 13 === 6) return { ...story, status: terminated, stagedAgo, paid: [deposit] }
  // Waives what is over a multiple of ten: of 880, the deposit is 264, and the remaining 616
  // splits into 6 waived and 610 paid. `tell` skips a waiver of 0.
  const waived = (yuan - deposit.yuan) % 10
  const rest = { yuan: yuan - deposit.yuan - waived, ago: stagedAgo }
  return { ...story, status: finished, stagedAgo, waived, paid: [deposit, rest] }
}

function termsOf({ company_id }: Customer, turn: number): Partial<ContractTerms> {
  if (company_id === platform) return { type: 8, service_money: toCents(600), ensure_money: toCents(200) }
  // The empty title replaces the one from the story, since terms are spread last.
  if (company_id === decorator) return { type: 7, title: '' }
  return { type: company_id === brand ? inTurn([1, 1, 4, 1, 3, 1, 5], turn) : 1 }
}

export default (seeding: Seeding): void => {
  const { db } = seeding
  const known = knownStories(seeding)
  for (const story of known) tell(seeding, story)

  // Customers with a story above are left out below, so they don't get a second, ordinary one.
  const told = new Set(known.map(({ customer }) => customer.id))
  // Runs on through all companies. It is raised while the story is being made, so `tell` receives
  // the same turn as the story.
  let turn = 0
  for (const company_id of [brand, store, platform, decorator]) {
    const staff = new Set(staffOf(db, company_id).map(({ user_id }) => user_id))
    // The follower must be on the company's staff. Customer 7's rule is by follower: he gets
    // contracts for six in seven of his customers, others for every second one.
    customers(db)
      .list({ company_id }, ({ id, follow_id }) => staff.has(follow_id) && !told.has(id))
      .filter(({ follow_id }, place) => (follow_id === 7 ? place % 7 !== 0 : place % 2 === 1))
      .forEach(customer => tell(seeding, ordinaryStory(seeding, customer, ++turn), turn))
  }

  // The customers' events above weren't written in the order of their days.
  const eventsOf = groupedBy(customerEvents(db).list(), ({ customer_id }) => customer_id)
  // Every customer needs at least one event here, or reading the first one throws.
  for (const { id } of customers(db).list())
    customers(db).update(id, { updated_at: latestFirst(eventsOf(id))[0]!.created_at })
}

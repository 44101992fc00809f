/*
 * Fills the dealers' wallets through the model's own operations, each carried out as some person
 * at a time in the past. A recharge is filed at 10:12 and passed at 15:40, and other changes
 * follow at 16:25, which keeps the order right within a day. The demo dealer gets a long history,
 * one dealer draws on credit, and the remaining dealers of the brand get amounts worked out from
 * their ids.
 */
import { DepositChangeType, WalletType } from '../../src/utils/wallet-codes'
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { actingAt } from '../model/acting'
import { dealers, storesOf, type Dealer } from '../model/dealers'
import {
  book,
  changeCreditLine,
  changeWallet,
  fileRecharge,
  passRecharge,
  refuseRecharge,
} from '../model/wallets'
import { creditDealer, demoDealer } from './dealers'
import { brand } from './organisation'

export const after = ['dealers']

const { purchase, exclusive } = WalletType
const { addition, deduction, creditDrawn } = DepositChangeType
const waitingRecharge = 501

export default ({ db, now, picture }: Seeding): void => {
  const daysAgo = (days: number, time: string, user_id = 7) =>
    actingAt(db, user_id, stamp(daysFrom(now, -days, time)))
  // Filing alone leaves a recharge waiting. For a dealer without a store the user id is undefined,
  // so the default person 7 files it with applicant company 0.
  const file = (dealer: Dealer, yuan: number, days: number, id?: number) => {
    const [store] = storesOf(db, dealer)
    return fileRecharge(daysAgo(days, '10:12', store?.user_id), dealer, {
      id,
      cents: yuan * 100,
      account: '示范品牌账户',
      certificate_paths: [picture('paper', days)],
      applicant_company_id: store?.id ?? 0,
    })
  }
  const recharge = (dealer: Dealer, yuan: number, days: number, wallet: WalletType = purchase) =>
    passRecharge(daysAgo(days, '15:40'), file(dealer, yuan, days), wallet)
  // The sign of `yuan` chooses the type, and the booked amount itself is never negative.
  const change = (dealer: Dealer, yuan: number, days: number, flow_type: number) =>
    changeWallet(daysAgo(days, '16:25'), dealer, {
      type: yuan > 0 ? addition : deduction,
      wallet_type: purchase,
      cents: Math.abs(yuan) * 100,
      flow_type,
    })

  // These leave 1,000 in the exclusive-price wallet and 5,000 in the other.
  const demo = dealers(db).get(demoDealer)!
  file(demo, 100, 1, waitingRecharge)
  recharge(demo, 1000, 300, exclusive)
  recharge(demo, 5000, 290)
  for (let round = 0; round < 11; round++) {
    // Each recharge is taken out again six days later, so the rounds add lines but leave the
    // balance alone. Round 0 is 600 yuan 260 days ago, round 10 is 1,300 yuan 40 days ago.
    const [days, yuan] = [260 - round * 22, 600 + (round % 4) * 350]
    recharge(demo, yuan, days)
    change(demo, -yuan, days - 6, 7)
  }
  change(demo, 200, 12, 2)
  change(demo, -200, 8, 3)
  refuseRecharge(daysAgo(4, '14:05'), file(demo, 3000, 4), '凭证上的金额与申请金额不一致，请核对后重新提交')

  // Booked line by line, since an addition would pay the credit back.
  const debtor = dealers(db).get(creditDealer)!
  // The last two digits are cents: a line of 10,000 yuan.
  changeCreditLine(daysAgo(200, '11:00'), debtor, 10_000_00, [picture('paper', 1)])
  book(daysAgo(30, '11:20'), debtor, { type: creditDrawn, wallet_type: purchase, cents: 2500_00 })
  change(debtor, -1700, 30, 7)

  for (const dealer of dealers(db).list({ company_id: brand, linked_company_id: 0 })) {
    const { id } = dealer
    // Skipped ids get no entries here; 27 is one, as 27 % 7 is 6. An id of 15 would get 37,500 and
    // an exclusive 6,000, an addition of 1,275, and 15,000 still waiting.
    if (id <= creditDealer || id % 7 === 6) continue
    recharge(dealer, id === 11 ? 1_286_000 : id * 2500, 20 + id * 3)
    if (id % 2) recharge(dealer, id * 400, 10 + id * 2, exclusive)
    if (id % 3 === 0) change(dealer, id * 85, id, 4)
    if (id % 4 === 3) file(dealer, id * 1000, 1 + (id % 3))
  }
}

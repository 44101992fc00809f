/*
 * Takes in the changes to dealers' wallets: a buyer's recharge, a brand's change by hand, the
 * audit of a recharge and the credit line. Amounts turn into cents while the fields are read, and
 * from there on everything is in cents. One call serves both the recharge and the change by hand
 * and picks between `applyForRecharge` and `changeByHand`. A filed recharge is decided later in
 * the audit call, by `passRecharge` or `refuseRecharge`.
 */
import type { Named } from '../../src/store/records/common'
import type { ReceivingAccount } from '../../src/store/records/dealers'
import { toCents } from '../../src/utils/money'
import {
  DepositAuditStatus,
  DepositChangeType,
  RECHARGE_SUBJECT,
  WalletChoice,
  WalletType,
} from '../../src/utils/wallet-codes'
import { checkRight, own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { dealerAt, ownDealer } from '../model/dealers'
import { isBrand } from '../model/organisation'
import { suppliersOf } from '../model/trade'
import { bankAccounts, flows, subjects, type BankAccount } from '../model/wallet-flows'
import { changeCreditLine, changeWallet, fileRecharge, passRecharge, refuseRecharge } from '../model/wallets'

// The forms send an amount as it was typed, and rounding it would book something else than the user saw.
const amount = read
  .decimal(0.01, 999_999_999.99)
  .called('金额')
  .required('请输入金额')
  .map(yuan => {
    // Turning the cents back gives the typed number just when it had no more than two decimals:
    // 12.34 becomes 1234 and 12.34 again, while 12.345 does not come back and is refused.
    if (toCents(yuan) / 100 !== yuan) throw refuse('金额最多保留两位小数')
    return toCents(yuan)
  })

const changeType = read.oneOf([DepositChangeType.addition, DepositChangeType.deduction])

/**
 * Two forms share these fields, so what one of them needs and the other doesn't send is optional
 * here and checked in the function that handles it.
 */
const changeFields = {
  amount,
  // Of a dealer's transfer.
  account: read
    .record({ id: read.id().optional(), name: read.text(100).called('收款账号').required() })
    .optional(),
  certificate_paths: read.storedPaths(9),
  // Of the brand's change by hand; `id` is the dealer.
  id: read.id().optional(),
  type: changeType,
  wallet_type: read.oneOf(Object.values(WalletType)).or(WalletType.purchase),
  flow_type: read.whole(1, 999).or(0),
  remarks: read.text(100).called('备注'),
}
type Change = read.Input<typeof changeFields>

const auditFields = {
  id: read.id(),
  status: read.oneOf([DepositAuditStatus.passed, DepositAuditStatus.refused]).required('请选择通过或驳回'),
  reason: read.text(100).called('驳回原因'),
  wallet_type: read.entryOf({
    [WalletChoice.exclusive]: WalletType.exclusive,
    [WalletChoice.purchase]: WalletType.purchase,
  }),
}

/**
 * `num` is read like any amount, so it is in cents and above zero; the direction comes from
 * `type`.
 */
const creditFields = { id: read.id(), type: changeType, num: amount, voucher_picture: read.storedPaths(9) }

/**
 * A sent account narrows the search within the suppliers' accounts, so one that belongs to another
 * company is not found. Without it all accounts of all suppliers come back.
 */
const payableAccounts = ({ db, company }: Call, chosen?: Change['account']): BankAccount[] =>
  suppliersOf(db, company).flatMap(({ id }) => bankAccounts(db).list({ ...chosen, company_id: id }))

function applyForRecharge({ amount, account, certificate_paths }: Change, call: Call): void {
  // The route lets in holders of either right, so each branch has to ask for its own.
  checkRight(call, 'recharge_use')
  // A brand that buys from another names no account, which will do as long as there is only one.
  const [paidInto, ...others] = payableAccounts(call, account)
  // Exactly one account must remain. A company that is no brand has to name it even if there is
  // just one to choose from.
  if (!paidInto || others.length || !(account || isBrand(call.company))) throw refuse('请选择收款账号')
  if (!certificate_paths.length) throw refuse('请上传转账凭证')
  const transfer = {
    cents: amount,
    account: paidInto.name,
    certificate_paths,
    applicant_company_id: call.company.id,
  }
  // The account decides the supplier: its company is where the dealer record of the buying company
  // is looked up.
  fileRecharge(call, dealerAt(call.db, paidInto.company_id, call.company.id), transfer)
}

function changeByHand({ id, amount, type, wallet_type, flow_type, remarks }: Change, call: Call): void {
  checkRight(call, 'deposit_manage_use')
  const dealer = ownDealer(call, id)
  // 0 means no subject and passes. Otherwise the subject must fit the direction, so one meant for
  // additions can't be booked on a deduction.
  if (flow_type && !subjects.some(subject => subject.id === flow_type && subject.type === type))
    throw refuse('请选择记账科目')
  changeWallet(call, dealer, { type, wallet_type, flow_type, remarks, cents: amount })
}

export default (api: Api): void => {
  // Any brand can come to supply another company.
  api.onNewCompany(({ db, company }) => {
    const { id: company_id, name } = company
    // A brand that already has an account keeps it and gets no second one.
    if (isBrand(company) && !bankAccounts(db).find({ company_id }))
      bankAccounts(db).insert({ company_id, name: `${name}账户` })
  })

  api.get('/account/company/deposit/accountList', 'recharge_use', {}, (_, call): ReceivingAccount[] =>
    payableAccounts(call).map(({ id, name }) => ({ id, name })),
  )

  api.get('/account/company/deposit/flowType', 'deposit_manage_use', { type: changeType }, (input): Named[] =>
    subjects.filter(({ type }) => type === input.type).map(({ id, name }) => ({ id, name })),
  )

  api.post(
    '/account/company/deposit/preDepositRecharge',
    ['recharge_use', 'deposit_manage_use'],
    changeFields,
    (input, call) => {
      // With its own transfer a brand sends its company's id, which must not be taken for a dealer's.
      if (!isBrand(call.company) || input.flow_type === RECHARGE_SUBJECT) applyForRecharge(input, call)
      else changeByHand(input, call)
    },
  )

  api.post(
    '/account/company/deposit/audit',
    'deposit_manage_use',
    auditFields,
    ({ id, status, reason, wallet_type }, call) => {
      // The flow must belong to the user's company before either decision is taken. The wallet
      // matters for passing and the reason for refusing; the other one is ignored.
      const flow = own(flows(call.db), id, call.company)
      if (status === DepositAuditStatus.passed) passRecharge(call, flow, wallet_type)
      else refuseRecharge(call, flow, reason)
    },
  )

  api.post('/account/company/deposit/updateCreditLine', 'deposit_manage_use', creditFields, (input, call) => {
    const dealer = ownDealer(call, input.id)
    if (!input.voucher_picture.length) throw refuse('请上传审核凭证')
    // A deduction goes on as a negative change: 50 yuan taken off the credit line are -5000 cents.
    const cents = input.type === DepositChangeType.addition ? input.num : -input.num
    changeCreditLine(call, dealer, cents, input.voucher_picture)
  })
}

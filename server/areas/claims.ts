/*
 * Stores expense claims and reads them back, for the claim's own form and for a customer's list of
 * expenses. Saving starts no approval run: addOrUpdate writes the claim and returns the template's
 * id with the claim's id and number. Until a run exists for it, a claim is left out of the
 * customer's list. Amounts are kept in cents and converted by fromCents on the way out.
 */
import type { ExpenseClaim, SavedExpenseClaim } from '../../src/store/records/approvals'
import type { CustomerExpense } from '../../src/store/records/customers'
import { fromCents } from '../../src/utils/money'
import { ApprovalKind } from '../../src/utils/approval-codes'
import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { checkEnabled } from '../model/approval-runs'
import { editableClaim, permittedClaim } from '../model/approval-subjects'
import { lastRunOf, templateOf } from '../model/approvals'
import { addClaim, claims, expenseUsages, usageName } from '../model/claims'
import { permittedCustomer } from '../model/customer-access'
import { customers } from '../model/customers'
import { checkNotAhead } from '../model/periods'

/**
 * Without an id the input makes a new claim. client_id falls back to 0, which stands for a claim
 * without a customer.
 */
const claimFields = {
  id: read.id().optional(),
  occur_at: read.date().required('请选择发生时间'),
  price: read.money({ min: 0.01 }).called('费用总金额').required('请填写总金额'),
  expense_usage: read.oneOf(expenseUsages.map(({ id }) => id)).required('请选择费用用途'),
  image_paths: read.list(read.storedPath().required(), 9).called('费用凭证').required('请上传费用凭证'),
  remark: read.text(500).called('费用说明'),
  client_id: read.id().or(0),
}

export default (api: Api): void => {
  api.get('/manage/customer/reimburse/getExpenseUsageList', 'any member', {}, () => expenseUsages)

  api.post(
    '/manage/customer/reimburse/addOrUpdate',
    'examine_use',
    claimFields,
    (input, call): SavedExpenseClaim => {
      const { db, now, user, company } = call
      // editableClaim settles whether the stored claim may be changed, before anything is written.
      const stored = input.id ? editableClaim(call, input.id) : undefined
      const template = templateOf(db, company.id, ApprovalKind.claim)!
      // Refused here, the form stays open; a claim that was saved but not submitted is in no list.
      checkEnabled(template)
      checkNotAhead(input.occur_at, now, '发生时间')
      // Access is checked for a newly chosen customer. One that already stands on the claim passes
      // unchecked, so the claim can still be corrected when its customer is no longer open to the
      // user.
      if (input.client_id && input.client_id !== stored?.customer_id) permittedCustomer(call, input.client_id)

      // The price is taken over unconverted, so the field reader has to hand it over in cents:
      // 12.50 arrives as 1250.
      const fields = {
        occur_at: input.occur_at,
        cents: input.price,
        usage_id: input.expense_usage,
        voucher_paths: input.image_paths,
        remark: input.remark,
        customer_id: input.client_id,
      }
      // An update touches neither the owner, the creation time nor the number, so the id and
      // number of the row read earlier still hold for the reply. New claims get theirs from
      // addClaim.
      if (stored) claims(db).update(stored.id, fields)
      const { id, number } =
        stored ??
        addClaim(db, { ...fields, company_id: company.id, user_id: user.id, created_at: stamp(now) })
      return { flow_id: template.id, obj_id: id, number }
    },
  )

  api.get(
    '/manage/customer/reimburse/detail',
    'any member',
    { id: read.id() },
    ({ id }, call): ExpenseClaim => {
      // The route is open to any member, so access rests on permittedClaim alone. A claim with
      // customer 0, or whose customer isn't found, gets an empty name.
      const { occur_at, customer_id, cents, usage_id, remark, voucher_paths } = permittedClaim(call, id)
      return {
        occur_at,
        customer_id,
        customer_name: customers(call.db).get(customer_id)?.name ?? '',
        price: fromCents(cents),
        expense_usage: usage_id,
        expense_usage_name: usageName(usage_id),
        remark,
        image_paths: voucher_paths,
        image_urls: voucher_paths.map(call.link),
      }
    },
  )

  // The claims that were submitted for a customer, the latest submission first.
  api.get(
    '/manage/customer/reimburse/getReimburseList',
    'customer_use',
    { id: read.id() },
    ({ id }, call): CustomerExpense[] =>
      claims(call.db)
        .list({ company_id: call.company.id, customer_id: permittedCustomer(call, id).id })
        .flatMap(claim => {
          // Status and date come from the last run, so a claim submitted again shows its newest
          // state and moves up in the list. The empty array drops a claim without a run.
          const run = lastRunOf(call.db, ApprovalKind.claim, claim.id)
          if (!run) return []
          return {
            id: claim.id,
            approve_id: run.id,
            approval_status: run.status,
            expense_usage_name: usageName(claim.usage_id),
            price: fromCents(claim.cents),
            occur_at: claim.occur_at,
            reimburse_no: claim.number,
            commit_date: run.created_at,
          }
        })
        .sort((a, b) => b.commit_date.localeCompare(a.commit_date)),
  )
}

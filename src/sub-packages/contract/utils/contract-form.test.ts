/*
 * Checks the contract form for three kinds of company: the types offered, the rules that fail, the
 * terms that are saved and the way back from a stored contract into the form. Most cases start
 * from a filled form and change only what they test.
 */
import { expect, test } from 'vitest'
import type { ContractRecord } from '@/store/records/contracts'
import {
  blankContract,
  contractRules,
  contractTerms,
  contractTypes,
  formOfContract,
  orderAgencyDays,
  type ContractForm,
} from './contract-form'

const brand = { id: 12, industry_id: 10 }
/**
 * Shares its industry with the brand, so only the id sets the two apart.
 */
const platform = { id: 10000, industry_id: 10 }
const decorator = { id: 51, industry_id: 9 }
const user = { id: 7, name: '王一' }
const customer = { id: 101, name: '周甲', mobile: '13700000101' }

/**
 * Passes every rule for the brand as it stands, so a failing rule in a case stems from the fields
 * given there.
 */
const filled = (fields: Partial<ContractForm>) => ({
  ...blankContract(user, customer),
  money: '100.00',
  ...fields,
})

test.each([
  [brand, [1, 2, 3, 4, 5]],
  [platform, [1, 8, 3, 4, 5]],
  [decorator, [6, 7]],
  [{ ...platform, industry_id: 9 }, [6, 7]],
])('the company %j chooses among the types %j', (company, ids) => {
  expect(contractTypes(company).map(({ id }) => id)).toEqual(ids)
})

// A total of "0" passes because only an empty one is refused, whereas fees and first payments must
// exceed zero. The checks for an agency or a first payment fail only where the company is asked
// for them.
test.each<[typeof brand, Partial<ContractForm>, string[]]>([
  [brand, {}, []],
  [brand, { money: '' }, ['money']],
  [brand, { money: '0' }, []],
  [brand, { type: 2, area: [0, 0, 0] }, ['area', 'address', 'begin_time', 'end_time']],
  [brand, { is_first: 2, first_price: '0.00' }, ['first_price', 'pay_type']],
  [platform, { service_money: '0', is_first: 2 }, ['service_money', 'ensure_money']],
  [platform, { type: 8, service_money: '0.01' }, ['ensure_money']],
  [platform, { type: 3 }, []],
  [decorator, { type: 2 }, []],
])('in %j a form with %j fails in %j', (company, fields, failing) => {
  const rules = Object.entries(contractRules(company, () => filled(fields)))
  // A rule returns its message when it fails and something falsy when it passes.
  expect(rules.filter(([, rule]) => rule()).map(([name]) => name)).toEqual(failing)
})

// The extra fields follow the type alone, the fee follows company and type: type 3 sends ""
// although the form holds "5.00".
test.each([
  [platform, 1, ['garden', 'address'], '5.00'],
  [platform, 8, [], '5.00'],
  [platform, 3, [], ''],
  [decorator, 1, ['garden', 'address'], ''],
  [decorator, 6, [], ''],
])('in %j type %i saves the extra fields %j and the fee "%s"', (company, type, extras, fee) => {
  const terms = contractTerms(company, filled({ type, service_money: '5.00' }))
  expect([terms.data.map(({ field }) => field), terms.service_money]).toEqual([extras, fee])
})

test('an agency is saved with its days in order, and comes back into the form as it was saved', () => {
  const agency = { type: 2, area: [310000, 310100, 0], areaName: '上海市_市辖区', address: '示范路1号' }
  const form = filled({ ...agency, begin_time: '2031-01-01', end_time: '2030-01-01' })
  orderAgencyDays(form)
  expect([form.begin_time, form.end_time]).toEqual(['2030-01-01', '2031-01-01'])

  const { data, ...terms } = contractTerms(brand, form)
  // Imitates the server's record: the customer comes as client and the extra fields as data_list.
  // No sign_name is given, so the signer's name must come from the user.
  const stored = { ...terms, client: customer, data_list: data, basics_file_path: [], pay_file_path: [] }
  expect(formOfContract(stored as unknown as ContractRecord, user)).toEqual(form)
})

import type { IndicatorHead } from '../../src/store/records/targets'
import { CONVERSION_STAGE, SystemTagType } from '../../src/utils/clue-codes'
import { refuse } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { clues } from './clues'
import { customers } from './customers'
import type { Entry } from './entries'
import { namesById } from './lists'
import { collected, oneEach, reachedStage, signedContracts, stageFields, type Deal } from './measures'
import { tagsOf } from './system-tags'

export const IndicatorType = { fixed: 1, stage: 2 } as const

interface Achievement extends Entry {
  /** The name of the customer or lead, which is looked up only where it is shown. */
  subject: () => string
}

/** What a target can be set for. */
export interface Indicator {
  /** Its name in what is stored. */
  key: string
  head: IndicatorHead
  isMoney: boolean
  /** What its achievements are named after. */
  subjects: 'customer' | 'clue'
  /** All that the company has ever achieved on it. */
  achievements: () => Achievement[]
}

interface Choice extends Row {
  company_id: number
  open_keys: string[]
}

const choices = (db: Database): Table<Choice> => db.table('target_indicator_choice')

const MOST_OPEN = 3

const fixedIndicators = [
  {
    field: 'contract_num',
    obj_name: '签单数量',
    isMoney: false,
    deals: (db: Database, company_id: number): Deal[] => oneEach(signedContracts(db, company_id)),
  },
  { field: 'contract_money', obj_name: '合同金额', isMoney: true, deals: signedContracts },
  { field: 'collection_money', obj_name: '回款金额', isMoney: true, deals: collected },
]

/** The fixed indicators, then one for each follow-up stage of the company's leads. */
export function indicatorsOf(db: Database, company_id: number): Indicator[] {
  const readNames = () => namesById(customers(db).pick({ company_id }, 'id', 'name'))
  let customerNames: Record<number, string> | undefined
  const fixed = fixedIndicators.map(({ field, obj_name, isMoney, deals }, place): Indicator => ({
    key: field,
    head: {
      id: place + 1,
      field,
      obj_id: '',
      type: IndicatorType.fixed,
      obj_name,
      unit: isMoney ? '元' : '单',
      number_type: isMoney ? 0 : 1,
    },
    isMoney,
    subjects: 'customer',
    achievements: () =>
      deals(db, company_id).map(({ user_id, at, amount, customer_id }) => ({
        user_id,
        at,
        amount,
        subject: () => (customerNames ??= readNames())[customer_id] ?? '',
      })),
  }))

  const readLeads = () => clues(db).pick({ company_id }, ...stageFields)
  let leads: ReturnType<typeof readLeads> | undefined
  const stages = tagsOf(db, company_id, SystemTagType.stage)
    .filter(({ name }) => name !== CONVERSION_STAGE)
    .map((stage, place): Indicator => ({
      key: `stage_${stage.id}`,
      head: {
        // Each group counts its own.
        id: place + 1,
        field: 'clue_stage',
        obj_id: stage.id,
        type: IndicatorType.stage,
        obj_name: stage.name,
        unit: '个',
        number_type: 1,
      },
      isMoney: false,
      subjects: 'clue',
      achievements: () =>
        reachedStage((leads ??= readLeads()), stage).map(({ user_id, at, amount, name }) => ({
          user_id,
          at,
          amount,
          subject: () => name,
        })),
    }))
  return [...fixed, ...stages]
}

/** The fixed ones are open until the company chooses others. */
export function openIndicators(db: Database, company_id: number): Indicator[] {
  const keys = choices(db).find({ company_id })?.open_keys ?? fixedIndicators.map(({ field }) => field)
  return indicatorsOf(db, company_id).filter(({ key }) => keys.includes(key))
}

/** Opens a closed indicator and closes an open one. Values that were set for it are kept. */
export function toggleIndicator(db: Database, company_id: number, { key }: Indicator): void {
  const before = openIndicators(db, company_id).map(open => open.key)
  const open_keys = before.includes(key) ? before.filter(other => other !== key) : [...before, key]
  if (!open_keys.length) throw refuse('至少选择一个指标')
  if (open_keys.length > MOST_OPEN) throw refuse('最多只能选择三个指标')
  const stored = choices(db).find({ company_id })
  if (stored) choices(db).update(stored.id, { open_keys })
  else choices(db).insert({ company_id, open_keys })
}

import { SourceSubType, SystemTagType } from '../../src/utils/clue-codes'
import { refuse } from '../frame/api'
import type { Database } from '../frame/database'
import { ledgerOf } from './balances'
import { clues } from './clues'
import { customers } from './customers'
import { partners, partnerTitle } from './partners'
import { referrers } from './referrers'
import { chosenTag, PLAIN_SOURCE, systemTags } from './system-tags'

// Leads and customers name their source by a tag and by what stands behind it: a tag below it, a customer, a
// referrer or a partner.

function behind(
  db: Database,
  source_id: number,
  id: number,
): { company_id: number; name: string } | undefined {
  switch (systemTags(db).get(source_id)?.sub_type) {
    case SourceSubType.customer:
      return customers(db).get(id)
    case SourceSubType.referrer:
      return referrers(db).get(id)
    case SourceSubType.partner: {
      const partner = partners(db).get(id)
      return partner && { company_id: partner.company_id, name: partnerTitle(db, partner) }
    }
    case PLAIN_SOURCE:
      return systemTags(db).find({ id, pid: source_id })
    default:
      return undefined
  }
}

export const nameBehindSource = (db: Database, source_id: number, id: number): string =>
  behind(db, source_id, id)?.name ?? ''

/** Refuses a source that isn't the company's, or something behind it that doesn't belong to it. */
export function checkSource(db: Database, company_id: number, source_id: number, id: number): void {
  const source = chosenTag(db, company_id, SystemTagType.source, source_id, '请选择来源')
  if (id && behind(db, source_id, id)?.company_id !== company_id)
    throw refuse(`请重新选择“${source.name}”的具体来源`)
}

/** The company's source of a `SourceSubType` other than the plain one. */
export const sourceOfKind = (db: Database, company_id: number, sub_type: number) =>
  systemTags(db).find({ company_id, type: SystemTagType.source, sub_type })

/** How many leads and won customers each of the company's partners or referrers has brought. */
export function yieldsOf(db: Database, company_id: number, kind: number) {
  const source_id = sourceOfKind(db, company_id, kind)?.id ?? -1
  const { hasDeal } = ledgerOf(db, company_id)
  const leads = clues(db).pick({ company_id, source_id }, 'source_rel_id')
  const won = customers(db).list({ company_id, source_type_id: source_id }, ({ id }) => hasDeal(id))
  return (id: number) => ({
    clue_count: leads.filter(({ source_rel_id }) => source_rel_id === id).length,
    customer_count: won.filter(({ source_id }) => source_id === id).length,
  })
}

/** Whether a lead or a customer came from this partner or referrer. */
export function isNamedAsSource(db: Database, company_id: number, kind: number, id: number): boolean {
  const source_id = sourceOfKind(db, company_id, kind)?.id
  return Boolean(
    clues(db).find({ source_id, source_rel_id: id }) ??
    customers(db).find({ company_id, source_type_id: source_id, source_id: id }),
  )
}

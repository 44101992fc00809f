import { refuse } from '../frame/api'
import type { Database, Row } from '../frame/database'
import { linksOf, type Link } from './links'
import { groupsOf } from './lists'
import { companies, isBrand, type Company } from './organisation'

// Who buys from whom at present.

/**
 * The two sides of a link. Only a brand sells, and a store only buys, whichever of them applied; of two brands, the one
 * that applied buys from the other. Two stores trade nothing.
 */
export function tradeOf(
  db: Database,
  { company_id, authorize_company_id }: Link,
): { seller: Company; buyer: Company } | undefined {
  const granter = companies(db).get(company_id)!
  const applicant = companies(db).get(authorize_company_id)!
  if (isBrand(granter)) return { seller: granter, buyer: applicant }
  return isBrand(applicant) ? { seller: applicant, buyer: granter } : undefined
}

/** The companies that stand on this side of a link in force with the other, each once. */
function partnersOf(db: Database, { id }: Row, side: 'seller' | 'buyer'): Company[] {
  const found = linksOf(db, id)
    .filter(({ in_force }) => in_force)
    .flatMap(link => tradeOf(db, link)?.[side] ?? [])
    .filter(partner => partner.id !== id && !partner.closed)
  return groupsOf(found, partner => partner.id).map(([partner]) => partner)
}

export const suppliersOf = (db: Database, buyer: Row): Company[] => partnersOf(db, buyer, 'seller')
export const buyersOf = (db: Database, seller: Row): Company[] => partnersOf(db, seller, 'buyer')

export const supplies = (db: Database, company_id: number, buyer: Row): boolean =>
  suppliersOf(db, buyer).some(({ id }) => id === company_id)

export function checkSupplier(db: Database, company_id: number, buyer: Row): void {
  if (!supplies(db, company_id, buyer)) throw refuse('对方企业未授权，或授权已解除')
}

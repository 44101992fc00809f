import type { Seeding } from '../frame/api'
import { companies } from '../model/organisation'
import { brand } from './organisation'

// The brand's own tags, templates and units have fixed ids, so they come first.
export const after = [
  'downstream-stores',
  'special-companies',
  'dealers',
  'system-tags',
  'customer-settings',
  'approval-templates',
  'product-settings',
]

export default ({ db, setUpCompany }: Seeding): void => {
  for (const company of companies(db).list()) if (company.id !== brand) setUpCompany(company)
}

import { groupDigits } from '../../src/utils/money'
import type { Database, Row, Table } from '../frame/database'

/** An interval by which deals are grouped, in whole yuan; both ends belong to it. */
export interface Section {
  min_money: number
  max_money: number
}

interface SectionList extends Row {
  company_id: number
  sections: Section[]
}

const sectionLists = (db: Database): Table<SectionList> => db.table('amount_section_list')

const firstSections: Section[] = [
  { min_money: 0, max_money: 5000 },
  { min_money: 5001, max_money: 10_000 },
  { min_money: 10_001, max_money: 30_000 },
  { min_money: 30_001, max_money: 100_000 },
]

export const sectionsOf = (db: Database, company_id: number): Section[] =>
  sectionLists(db).find({ company_id })?.sections ?? firstSections

export function setSections(db: Database, company_id: number, sections: Section[]): void {
  const stored = sectionLists(db).find({ company_id })
  if (stored) sectionLists(db).update(stored.id, { sections })
  else sectionLists(db).insert({ company_id, sections })
}

/** Cents are left out, so that no amount falls between "to 1,000" and "from 1,001". */
export function sectionName(sections: readonly Section[], cents: number): string {
  const yuan = Math.floor(cents / 100)
  const found = sections.find(({ min_money, max_money }) => yuan >= min_money && yuan <= max_money)
  return found ? `${groupDigits(found.min_money)}-${groupDigits(found.max_money)}` : '其他金额'
}

import type { Database, Row, Table } from '../frame/database'

// The tags that a company makes up for its leads, in groups.

interface ClueTagGroup extends Row {
  company_id: number
  name: string
}

interface ClueTag extends Row {
  company_id: number
  group_id: number
  name: string
}

export const clueTagGroups = (db: Database): Table<ClueTagGroup> => db.table('clue_tag_group')
export const clueTags = (db: Database): Table<ClueTag> => db.table('clue_tag')

import type { RegionIds } from '../../src/store/records/common'
import type { Database, Row, Table } from '../frame/database'

/** A housing estate or village in which a company has leads or customers. */
interface Community extends Row, RegionIds {
  company_id: number
  name: string
  address: string
}

export const communities = (db: Database): Table<Community> => db.table('community')

export const communityName = (db: Database, id: number): string => communities(db).get(id)?.name ?? ''

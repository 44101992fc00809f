import { refuse, type Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { teamOf } from './organisation'

/** A designer, foreman or firm that brings leads. */
export interface Partner extends Row {
  company_id: number
  name: string
  tag_id: number
  /** The contact and his position. */
  user_name: string
  position: string
  phone: string
  wechat: string
  remark: string
  /** Who brought the partner in, 0 for nobody. */
  introducer_id: number
  creator_id: number
  /** Who has pinned it to the top of his list. */
  top_user_ids: number[]
  created_at: string
  updated_at: string
}

/** A kind of partners; those without a company are the system's, which every company has. */
interface PartnerTag extends Row {
  company_id: number
  name: string
}

export const partners = (db: Database): Table<Partner> => db.table('partner')
export const partnerTags = (db: Database): Table<PartnerTag> => db.table('partner_tag')

export const partnerTagsOf = (db: Database, company_id: number): PartnerTag[] => [
  ...partnerTags(db).list({ company_id: 0 }),
  ...partnerTags(db).list({ company_id }),
]

/** A partner as the source of a lead or customer is named: with its kind. */
export function partnerTitle(db: Database, { name, tag_id }: Partner): string {
  const tag = partnerTags(db).get(tag_id)
  return tag ? `${name}（${tag.name}）` : name
}

/** The partners that the user entered or brought in, manages who did, or all when he keeps their settings. */
export function changeablePartners({ db, member, may }: Call): (partner: Partner) => boolean {
  const team = teamOf(db, member, may('cooperative_partner_setting'))
  return ({ creator_id, introducer_id }) => team.has(creator_id) || team.has(introducer_id)
}

export function ownPartnerTag({ db, company }: Call, id: number): PartnerTag {
  const tag = partnerTagsOf(db, company.id).find(tag => tag.id === id)
  if (!tag) throw refuse('合作类型不存在或已删除')
  return tag
}

/*
 * Prepares the lookups for one call and returns a function that turns a partner into its record,
 * so a list reuses the same names, tags and yields.
 */
import type { PartnerRecord } from '../../src/store/records/sources'
import { SourceSubType } from '../../src/utils/clue-codes'
import type { Call } from '../frame/api'
import { namesOf } from './organisation'
import { changeablePartners, partnerTagsOf, type Partner } from './partners'
import { yieldsOf } from './sources'

export function partnerRecords(call: Call): (partner: Partner) => PartnerRecord {
  const { db, company, user } = call
  const nameOf = namesOf(db, company.id)
  const yieldOf = yieldsOf(db, company.id, SourceSubType.partner)
  const tags = partnerTagsOf(db, company.id)
  const mayChange = changeablePartners(call)
  // `is_top` depends on who is asking: 1 if the caller's id is among `top_user_ids`, else 2,
  // whereas `can_edit` is 1 or 0. A deleted tag gives an empty name.
  return partner => {
    const { id, name, tag_id, position, user_name, wechat, phone, introducer_id, remark, updated_at } =
      partner
    return {
      id,
      name,
      clue_partner_tag_id: tag_id,
      tag_name: tags.find(tag => tag.id === tag_id)?.name ?? '',
      position,
      user_name,
      wechat,
      phone,
      user_id: introducer_id,
      import_name: nameOf(introducer_id),
      remark,
      is_top: partner.top_user_ids.includes(user.id) ? 1 : 2,
      updated_at,
      ...yieldOf(id),
      can_edit: Number(mayChange(partner)),
    }
  }
}

/*
 * Shapes stored partners into the records that clients receive and finds a tag among those of the
 * caller's company. recordsFor prepares names, yields and tags once and returns a function, so
 * mapping a long list does not repeat those look-ups.
 */
import type { PartnerRecord } from '../../../src/store/records/sources'
import { refuse, type Call } from '../../frame/api'
import { namesOf } from '../../model/organisation'
import { partnerTagsOf, type Partner } from '../../model/partners'
import { yieldsOf } from '../../model/sources'
import { SourceKind } from '../../model/system-tags'

export const path = '/manage/clue/partner'
export const use = 'cooperative_partner_use'
/** The forms of leads and customers offer partners as sources. */
export const useOrPick = [use, 'clue_use', 'customer_use'] as const

type Listed = PartnerRecord & Pick<Partner, 'created_at' | 'top_user_ids'>

export function recordsFor({ db, company, user }: Call): (partner: Partner) => Listed {
  const nameOf = namesOf(db, company.id)
  const yieldOf = yieldsOf(db, company.id, SourceKind.partner)
  const tags = partnerTagsOf(db, company.id)
  // The reply renames tag_id and introducer_id to clue_partner_tag_id and user_id. A tag that is
  // not found gives an empty name, and is_top is 1 or 2 depending on whether this user has pinned
  // the partner.
  return ({ tag_id, introducer_id, ...partner }) => ({
    ...partner,
    ...yieldOf(partner.id),
    clue_partner_tag_id: tag_id,
    tag_name: tags.find(({ id }) => id === tag_id)?.name ?? '',
    user_id: introducer_id,
    import_name: nameOf(introducer_id),
    is_top: partner.top_user_ids.includes(user.id) ? 1 : 2,
  })
}

export function findTag({ db, company }: Call, id: number) {
  const tag = partnerTagsOf(db, company.id).find(tag => tag.id === id)
  if (!tag) throw refuse('合作类型不存在或已删除')
  return tag
}

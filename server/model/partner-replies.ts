import type { PartnerRecord } from '../../src/store/records/sources'
import { SourceSubType } from '../../src/utils/clue-codes'
import type { Call } from '../frame/api'
import { namesOf } from './organisation'
import { partnerTagsOf, type Partner } from './partners'
import { yieldsOf } from './sources'

type Listed = PartnerRecord & Pick<Partner, 'created_at' | 'top_user_ids'>

export function partnerRecords({ db, company, user }: Call): (partner: Partner) => Listed {
  const nameOf = namesOf(db, company.id)
  const yieldOf = yieldsOf(db, company.id, SourceSubType.partner)
  const tags = partnerTagsOf(db, company.id)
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

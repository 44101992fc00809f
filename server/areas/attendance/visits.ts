/*
 * Files a visit to a customer or a lead, and decides who may read the phone number kept with it.
 * addVisit loads the company's rule for outside visits, checks image and tag, then branches on
 * obj_type to a helper that settles access to the visited record and returns the name and phone to
 * store. The copy to the follow-ups is made inside that helper, under a switch of the same rule.
 * phoneReader serves the reading side and yields an empty string where the caller's rights don't
 * reach the visitor.
 */
import { RuleSwitch, VisitedType } from '../../../src/utils/attendance-codes'
import { checkRight, own, refuse, type Call } from '../../frame/api'
import { clockTags, visitName, visits, type Clocked, type Visit } from '../../model/clock-records'
import { outsideRuleOf } from '../../model/clock-rules'
import { workableClue } from '../../model/clue-access'
import { addFollowUp, blankFollowUp } from '../../model/clue-follow-ups'
import { permittedCustomer } from '../../model/customer-access'
import { EventKind } from '../../model/customer-events'
import { addNews } from '../../model/customers'
import { readablePeople } from '../../model/scopes'

interface NewVisit extends Clocked {
  obj_type: number
  obj_id: number
  clock_tag_id: number
}

/** Checks that the user serves the customer, and copies the visit to his follow-ups if that is wanted. */
function visitCustomer(call: Call, visit: NewVisit, isCopied: boolean) {
  const { id, name, mobile } = permittedCustomer(call, visit.obj_id)
  if (isCopied)
    addNews(call, id, {
      kind: EventKind.followUp,
      title: visitName(call.db, visit.clock_tag_id),
      content: visit.remark,
      file_paths: visit.image_paths,
      address: visit.place_name,
      longitude: visit.longitude,
      latitude: visit.latitude,
    })
  return { obj_user_name: name, obj_user_phone: mobile }
}

/**
 * A lead needs the right clue_use as well as access to the lead itself. The follow-up gets no
 * title here, so the tag's name goes in brackets before the remark.
 */
function visitClue(call: Call, visit: NewVisit, isCopied: boolean) {
  checkRight(call, 'clue_use')
  const clue = workableClue(call, visit.obj_id)
  if (isCopied)
    addFollowUp(call, clue, {
      ...blankFollowUp,
      content: `【${visitName(call.db, visit.clock_tag_id)}】${visit.remark}`,
      file_paths: visit.image_paths,
      location: visit.place_name,
      longitude: visit.longitude,
      latitude: visit.latitude,
    })
  return { obj_user_name: clue.name, obj_user_phone: clue.phone }
}

/** Reads the phone of who was visited, for users to whom the visitor's customers or leads are open. */
export function phoneReader(call: Call): (visit: Visit) => string {
  // Both sets are read once, so the returned function costs one lookup per visit. It looks up
  // user_id, the visitor, not the person visited.
  const [ofCustomers, ofLeads] = [readablePeople(call, 'customer'), readablePeople(call, 'clue')]
  return ({ obj_type, user_id, obj_user_phone }) =>
    (obj_type === VisitedType.customer ? ofCustomers : ofLeads).has(user_id) ? obj_user_phone : ''
}

export function addVisit(call: Call, visit: NewVisit): void {
  const { db, company, user } = call
  const rule = outsideRuleOf(db, company.id)
  if (rule.is_upload_image === RuleSwitch.on && !visit.image_paths.length) throw refuse('请上传备注图片')
  // Tag 0 means a visit without a tag and skips the check.
  if (visit.clock_tag_id) own(clockTags(db), visit.clock_tag_id, company, '打卡标签不存在')
  const visited =
    visit.obj_type === VisitedType.customer
      ? visitCustomer(call, visit, rule.is_sync_client === RuleSwitch.on)
      : visitClue(call, visit, rule.is_sync_clue === RuleSwitch.on)
  // visited is spread last, so the name and phone taken from the record win over fields of the
  // same name in the input.
  visits(db).insert({ company_id: company.id, user_id: user.id, ...visit, ...visited })
}

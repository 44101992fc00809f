/*
 * Records door-to-door visits and turns those with a way to reach the household into leads. A save
 * that contains a phone number or WeChat id creates the lead first and then stores the sweep as
 * converted; without either, the sweep stays pending. Changes go through pendingSweep, so a
 * converted or invalid sweep is closed to them. Lists, counts and details read the same records,
 * and contact details are blanked for those who may not read the resulting lead. The pool roles
 * set by the last route decide whether a new lead goes to its recorder or to the pool.
 */
import type { PageData } from '../../src/store/records/common'
import type { SweepFloorDetail, SweepFloorRecord } from '../../src/store/records/sources'
import { SweepStatus, SystemTagType } from '../../src/utils/clue-codes'
import { Task } from '../../src/utils/task-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import { mapPage, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { day, stamp } from '../frame/time'
import { relationsOf } from '../model/clue-access'
import { changedHousehold, fieldGroups, householdFields, keepsUnsent } from '../model/clue-fields'
import { clueWithPhone, createClue } from '../model/clue-life'
import { changeRules, rulesOf } from '../model/clue-rules'
import { blankHousehold, clues, ClueType, type Household } from '../model/clues'
import { communityName } from '../model/communities'
import { mayUse, memberOf, namesOf, roles, teamOf } from '../model/organisation'
import { inPeriod, periodFields } from '../model/periods'
import { liesInRegion, regionField, regionText } from '../model/region-choice'
import { reward } from '../model/rewards'
import { sweeps, sweepStatusNames, type Sweep } from '../model/sweeps'
import { SWEEP_SOURCE, systemTags } from '../model/system-tags'

const use = 'cleanbuild_use'

const Whose = { own: 1, all: 2 } as const

const listFields = {
  ...paging,
  ...periodFields,
  list_type: read.oneOf(Object.values(Whose)).or(Whose.own),
  status: read.oneOf(Object.values(SweepStatus)).optional(),
  sort_type: read.entryOf({ 1: 'asc', 2: 'desc' } as const).or('asc'),
  community_id: read.id().optional(),
  region_ids: regionField,
}

const findSweep = ({ db, company }: Call, id: number) =>
  own(sweeps(db), id, company, '扫楼记录不存在或已删除')

/** Whether the user recorded the sweep, or manages who did. */
const mayChange = ({ db, member }: Call, { creator_id }: Sweep) => teamOf(db, member, false).has(creator_id)

/**
 * Both routes that change an existing sweep call this before they write anything. Since a
 * converted sweep is refused, saving it again can't produce a second lead.
 */
function pendingSweep(call: Call, id: number): Sweep {
  const sweep = findSweep(call, id)
  if (!mayChange(call, sweep)) throw refuse('只有创建人及其上级可以修改该扫楼记录')
  if (sweep.status !== SweepStatus.pending) throw refuse('只有待处理的扫楼记录可以修改')
  return sweep
}

/** Whoever can be reached has become a lead, which isn't open to everybody. */
function mayContact(call: Call, { creator_id, clue_id }: Sweep): boolean {
  // When no lead is found, as for a sweep that is still pending, only the recorder gets through.
  // Others need both the right to use leads and read access to this one.
  const clue = clues(call.db).get(clue_id)
  return creator_id === call.user.id || (!!clue && call.may('clue_use') && relationsOf(call).mayRead(clue))
}

/**
 * The lead is its recorder's own, unless he has one of the pool roles, can't open leads or has left; answers with its
 * id.
 */
function makeClue({ db, now, company }: Call, household: Household, recorder_id: number): number {
  // This check comes before any write, and the save route calls makeClue before it stores the
  // sweep, so a duplicate number leaves neither a lead nor a changed sweep.
  if (clueWithPhone(db, company.id, household.phone)) throw refuse('手机号码重复')
  // The assertion relies on the member's row outlasting his time in the company; someone who has
  // left is told by a status other than 1.
  const member = memberOf(db, company.id, recorder_id)!
  const { pool_role_ids } = rulesOf(db, company.id)
  // One matching role is enough: with pool roles [7], a member with roles [3, 7] passes his lead
  // to the pool even if he may open leads.
  const isPooling = member.role_ids.some(id => pool_role_ids.includes(id))
  const keepsIt = member.status === 1 && !isPooling && mayUse(db, member, 'clue_use')
  // The source is looked up by name among the top-level tags of the company. If it isn't there,
  // the lead is still created, with source_id 0.
  const source = systemTags(db).find({
    company_id: company.id,
    type: SystemTagType.source,
    pid: 0,
    name: SWEEP_SOURCE,
  })
  // The substitute name goes to the lead alone. The sweep is stored from the household as entered
  // and may stay without a name.
  const entered = {
    ...household,
    name: household.name || '扫楼业主',
    type: ClueType.consumer,
    source_id: source?.id ?? 0,
    source_rel_id: 0,
  }
  // The lead is created in the recorder's name, because the caller may be a superior who is
  // completing the sweep for him.
  const recorder = { db, now, user: { id: recorder_id } }
  return createClue(recorder, company.id, entered, keepsIt ? 'creator' : 'pool', '由扫楼记录转为线索').id
}

export default (api: Api): void => {
  api.get(
    '/manage/clue/visit/getPageList',
    use,
    listFields,
    (query, { db, company, user, now }): PageData<SweepFloorRecord> => {
      const { status, community_id } = query
      // For the whole company the creator stays undefined, like a status or community that wasn't
      // sent. The query relies on undefined keys setting no condition.
      const creator_id = query.list_type === Whose.own ? user.id : undefined
      const wasCreated = inPeriod(query, now)
      const found = sweeps(db).list(
        { company_id: company.id, creator_id, status, community_id },
        sweep => liesInRegion(sweep, query.region_ids) && wasCreated(sweep.created_at),
      )
      const nameOf = namesOf(db, company.id)
      return mapPage(
        paged(
          sorted(found, sweep => sweep.created_at, query.sort_type),
          query,
        ),
        sweep => ({
          id: sweep.id,
          name: sweep.name,
          status: sweep.status,
          status_name: sweepStatusNames[sweep.status]!,
          region_name: regionText(sweep, ''),
          community_name: communityName(db, sweep.community_id),
          address: sweep.address,
          creator: nameOf(sweep.creator_id),
          created_at: sweep.created_at,
        }),
      )
    },
  )

  api.get('/manage/clue/visit/getListStat', use, {}, (_, { db, company, user, now }) => {
    const all = sweeps(db).list({ company_id: company.id })
    const mine = all.filter(({ creator_id }) => creator_id === user.id)
    // Creation times are texts that begin with the day, so comparing the beginning is enough to
    // pick today's sweeps.
    const today = (found: Sweep[]) => found.filter(({ created_at }) => created_at.startsWith(day(now))).length
    return {
      user_total: mine.length,
      user_incr: today(mine),
      company_total: all.length,
      company_incr: today(all),
    }
  })

  api.get('/manage/clue/visit/detail', use, { id: read.id() }, ({ id }, call): SweepFloorDetail => {
    const sweep = findSweep(call, id)
    // Those who may not contact the household get the blank phone and WeChat id, so the reply
    // keeps its shape.
    const { phone, wechat } = mayContact(call, sweep) ? sweep : blankHousehold
    const { name, status, province_id, city_id, area_id } = sweep
    return {
      id,
      name,
      can_edit: Number(mayChange(call, sweep)),
      phone,
      wechat,
      status,
      province_id,
      city_id,
      area_id,
      region_name: regionText(sweep, ''),
      field_groups: fieldGroups(ClueType.consumer, sweep, call),
    }
  })

  api.post(
    '/manage/clue/visit/addOrUpdate',
    use,
    { ...householdFields, id: read.id().optional() },
    (input, call) => {
      const { db, company, user, now } = call
      // A change starts from the stored sweep and a new entry from a blank household. What happens
      // to fields that weren't sent follows from keepsUnsent.sweep.
      const known = input.id ? pendingSweep(call, input.id) : undefined
      const household = changedHousehold(
        ClueType.consumer,
        known ?? blankHousehold,
        input,
        keepsUnsent.sweep,
        call,
      )
      if (!household.province_id) throw refuse('请选择所在区域')
      // The first recorder is kept when a superior edits the sweep, so the lead is assigned by his
      // roles and status and not by the editor's.
      const creator_id = known?.creator_id ?? user.id
      // Either contact is enough: an empty phone with a WeChat id gives a lead and the status
      // converted. With both empty, clue_id is 0 and the sweep stays pending.
      const clue_id = household.phone || household.wechat ? makeClue(call, household, creator_id) : 0
      const content = { ...household, clue_id, status: clue_id ? SweepStatus.converted : SweepStatus.pending }
      // The reward belongs to the branch for new sweeps, so editing one doesn't earn it again.
      if (known) sweeps(db).update(known.id, content)
      else reward(call, Task.sweep, company.id, household.name || household.address)
      // The insert runs only if there is no known sweep, because ?? skips its right side
      // otherwise.
      const { id } =
        known ?? sweeps(db).insert({ ...content, company_id: company.id, creator_id, created_at: stamp(now) })
      return { id, clue_id }
    },
  )

  // Invalid is the one status that can be set by hand. Converted comes from saving a contact, and
  // there is no way back to pending here.
  api.post(
    '/manage/clue/visit/updateStatus',
    use,
    { id: read.id(), update_status: read.oneOf([SweepStatus.invalid]) },
    ({ id, update_status }, call) =>
      sweeps(call.db).update(pendingSweep(call, id).id, { status: update_status }),
  )

  api.post(
    '/manage/clue/visit/editPoolRole',
    'admin',
    { role_ids: read.ids() },
    ({ role_ids }, { db, company }) => {
      // All roles are checked before the rules change, so one unknown id leaves the former list in
      // force. The new list replaces the old one as a whole.
      for (const id of role_ids) own(roles(db), id, company, '角色不存在或已删除')
      changeRules(db, company.id, { pool_role_ids: role_ids })
    },
  )
}

/*
 * Carries out what users do with a lead: steps that change its status, assigning, marking stages
 * and decoration progress, pinning and choosing collaborators. Each route first fetches the lead
 * through the access check that suits the action, then tests the lead's state, and leaves most of
 * the writing to the functions of clue-life. Changes made through changeClue pass along a sentence
 * and the names that belong to it.
 */
import type { Named } from '../../src/store/records/common'
import {
  AssignType,
  ClueStatus,
  CONVERSION_STAGE,
  ListType,
  StatusType,
  SystemTagType,
} from '../../src/utils/clue-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { pooledClue, readableClue, workableClue } from '../model/clue-access'
import {
  activate,
  assignToColleague,
  assignToDealer,
  changeClue,
  convert,
  dealerOf,
  expectStatus,
  grab,
  invalidate,
  returnToPool,
  withReaders,
} from '../model/clue-life'
import { tellOfClue } from '../model/clue-messages'
import { rulesOf } from '../model/clue-rules'
import { assignments, clues } from '../model/clues'
import { colleague, mayUse, namesOf, staffOf, type Member } from '../model/organisation'
import { pinField, withPin } from '../model/pins'
import { rewardStage } from '../model/rewards'
import { chosenTag } from '../model/system-tags'

const stepFields = {
  id: read.id(),
  status_type: read.oneOf(Object.values(StatusType)),
  invalid_tag_id: read.id().or(0),
  remark: read.text(200).called('备注'),
}
const assignFields = {
  id: read.id().required('没有指定要指派的线索'),
  assign_type: read.oneOf(Object.values(AssignType)),
  obj_id: read.id(),
}
const markFields = {
  clue_id: read.id(),
  tag_id: read.id(),
  tag_type: read.oneOf([SystemTagType.stage, SystemTagType.decorProgress]),
}

/** To whom the user last handed a lead in this way, if he could do so again. */
function recentReceiver({ db, company, user }: Call, type: number): Partial<Named> {
  // The last assignment listed counts. With no assignment yet, id is undefined and the reply is an
  // empty object.
  const id = assignments(db).list({ company_id: company.id, user_id: user.id, type }).at(-1)?.receiver_id
  if (!id) return {}
  // For a colleague it is not enough to be on the staff still: the right clue_use must be there
  // too. A receiver of the company kind is looked up with dealerOf instead, as its id is not that
  // of a staff member.
  const canReceive = (member: Member) => member.user_id === id && mayUse(db, member, 'clue_use')
  const receiver =
    type === AssignType.company ? dealerOf(db, company.id, id) : staffOf(db, company.id).find(canReceive)
  return receiver ? { id, name: receiver.name } : {}
}

export default (api: Api): void => {
  api.post(
    '/manage/clue/index/updateStatus',
    'clue_use',
    stepFields,
    ({ id, status_type, invalid_tag_id, remark }, call) => {
      // Grabbing is the one step here that starts from a pooled lead, so it must branch off before
      // workableClue is asked.
      if (status_type === StatusType.grab) return grab(call, pooledClue(call, id))
      const clue = workableClue(call, id)
      switch (status_type) {
        case StatusType.convert:
          return { client_id: convert(call, clue) }
        case StatusType.returnToPool:
          return returnToPool(call, clue)
        case StatusType.invalidate:
          return invalidate(call, clue, invalid_tag_id, remark)
        case StatusType.activate:
          return activate(call, clue)
      }
    },
  )

  api.post('/manage/clue/index/assign', 'clue_use', assignFields, ({ id, assign_type, obj_id }, call) => {
    // The status decides which access check applies, and readableClue has to supply the lead
    // before that status can be known.
    const isPooled = readableClue(call, id).status === ClueStatus.pooled
    const clue = isPooled ? pooledClue(call, id) : workableClue(call, id)
    if (assign_type === AssignType.company) assignToDealer(call, clue, obj_id)
    else assignToColleague(call, clue, assign_type, obj_id)
  })

  api.get('/manage/clue/index/getRecentAssign', 'clue_use', {}, (_, call) => ({
    inner: recentReceiver(call, AssignType.region),
    company: recentReceiver(call, AssignType.company),
    department: recentReceiver(call, AssignType.addressBook),
  }))

  api.post(
    '/manage/clue/index/changeSystemTag',
    'clue_use',
    markFields,
    ({ clue_id, tag_id, tag_type }, call) => {
      const { db, company, user, now } = call
      const clue = workableClue(call, clue_id)
      const tag = chosenTag(db, company.id, tag_type, tag_id, '标签不存在或已删除')
      const { name } = tag
      // Decoration progress is a single value that each change overwrites. It returns early
      // because the rules below, such as the required status and no stage twice, concern stages
      // only.
      if (tag_type === SystemTagType.decorProgress) {
        changeClue(call, clue, { decorate_cdt_id: tag_id }, '更新了装修情况', [name])
        return
      }
      expectStatus(clue, ClueStatus.followed)
      // The conversion stage is refused here because reaching it takes the convert step of
      // updateStatus, which also yields a client_id.
      if (name === CONVERSION_STAGE) throw refuse('请通过“转化客户”完成该阶段')
      if (clue.stages.some(stage => stage.tag_id === tag_id)) throw refuse('该阶段已完成')
      // New stages go to the end, and the stage filter of the lead list relies on that: it takes
      // the last entry as the lead's current stage.
      const stages = [...clue.stages, { tag_id, user_id: user.id, created_at: stamp(now) }]
      changeClue(call, clue, { stages }, '完成了跟进阶段', [name])
      rewardStage(call, tag, clue)
    },
  )

  api.post(
    '/manage/clue/index/top',
    'clue_use',
    { id: read.id(), top_type: pinField },
    ({ id, top_type }, call) => {
      const { top_user_ids } = workableClue(call, id)
      // Pins are kept on the lead as a list of user ids, so one user's pin leaves the order that
      // others see alone.
      clues(call.db).update(id, { top_user_ids: withPin(top_user_ids, call.user.id, top_type) })
    },
  )

  api.post(
    '/manage/clue/index/addHelper',
    'clue_use',
    { id: read.id(), user_ids: read.ids(200) },
    ({ id, user_ids }, call) => {
      const { db, company, member, now } = call
      const clue = workableClue(call, id)
      expectStatus(clue, ClueStatus.followed)
      if (!rulesOf(db, company.id).add_helper) throw refuse('企业未开启协作人功能')
      // user_ids is the whole new list and not an addition, so an empty one removes all
      // collaborators. The follower is dropped from it, as he already works on the lead.
      const helper_ids = user_ids.filter(user_id => user_id !== clue.follower_id)
      // Only newcomers are checked and told. With follower 3, helpers 5 and 7, and 3, 7 and 9
      // sent, helper_ids becomes 7 and 9: 9 alone gets a message, and 5 drops out without one.
      for (const user_id of helper_ids.filter(user_id => !clue.helper_ids.includes(user_id))) {
        colleague(db, company.id, user_id, 'clue_use')
        const news = {
          title: '您成为线索的协作人',
          subtitle: `${member.name} 邀请您协作`,
          listType: ListType.mine,
        }
        tellOfClue(db, now, clue, user_id, news)
      }
      // Who takes himself off returns to the lead's page, so he may still read it.
      const stepsDown = clue.helper_ids.includes(member.user_id) && !helper_ids.includes(member.user_id)
      // Only the user's own departure adds a reader. A collaborator whom somebody else removes is
      // not added to reader_ids.
      const changes = {
        helper_ids,
        reader_ids: stepsDown ? withReaders(clue, member.user_id) : clue.reader_ids,
      }
      changeClue(
        call,
        clue,
        changes,
        helper_ids.length ? '设置了协作人' : '移除了全部协作人',
        helper_ids.map(namesOf(db, company.id)),
      )
    },
  )
}

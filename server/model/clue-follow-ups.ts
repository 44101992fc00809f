/*
 * Notes a follow-up in one pass: the input is checked, the entry stored, the lead's summary and
 * recycle time renewed, and the work rewarded. Both refusals come before the first write, so a
 * refused follow-up leaves no trace.
 */
import { ClueStatus, SystemTagType } from '../../src/utils/clue-codes'
import { Task } from '../../src/utils/task-codes'
import { refuse, type Call } from '../frame/api'
import { stamp } from '../frame/time'
import { recycleTime } from './clue-rules'
import { clueFollowUps, clues, FollowUpType, type Clue, type FollowUp } from './clues'
import { rewardClueWork } from './rewards'
import { chosenTag } from './system-tags'

type Told = Omit<FollowUp, 'id' | 'company_id' | 'clue_id' | 'user_id' | 'created_at'>

export const blankFollowUp: Told = {
  type: FollowUpType.written,
  tag_id: 0,
  content: '',
  file_paths: [],
  location: '',
  longitude: 0,
  latitude: 0,
}

/** A follow-up as the lead's card shows it. */
export const followUpLine = (tag: string, content: string): string =>
  `${tag && `#${tag} `}${content || '[图片]'}`

/** Notes a follow-up, which gives the follower the whole time again before the lead is recycled. */
export function addFollowUp(call: Call, clue: Clue, told: Told): void {
  const { db, company, user, now } = call
  if (!told.content && !told.file_paths.length) throw refuse('请填写跟进内容')
  const tag = told.tag_id
    ? chosenTag(db, company.id, SystemTagType.followUp, told.tag_id, '跟进标签不存在或已删除').name
    : ''
  const at = stamp(now)
  // `told` is spread first, so the ids and the time set here win over it.
  clueFollowUps(db).insert({
    ...told,
    company_id: company.id,
    clue_id: clue.id,
    user_id: user.id,
    created_at: at,
  })
  // A grab under the limit looks for followed leads with an empty `followed_at`, so setting it
  // frees the follower to grab again. With 14 recycle days the lead now has 14 days from `now`;
  // one that isn't followed gets no time.
  clues(db).update(clue.id, {
    last_follow_msg: followUpLine(tag, told.content),
    followed_at: at,
    updated_at: at,
    recycle_time: clue.status === ClueStatus.followed ? recycleTime(db, company.id, now) : '',
  })
  rewardClueWork(call, Task.followClue, clue)
}

/*
 * Turns a lead's record into the row that a card draws, including the buttons it offers. The same
 * lead gives different rows depending on the place of the card and the type of the list: the place
 * decides which facts are told, and both have a say in the actions and in whether the card has its
 * menu. Nothing is kept between calls, and the record is not changed.
 */
import type { ClueRecord } from '@/store/records/clues'
import { ClueStatus, ListType } from '@/utils/clue-codes'
import { intervalTime, shortTime } from '@/utils/dates'
import type { CardRecord } from '../page-list/card'

/** Where a card stands: the lead list tells the most, the search and the lists of a source less. */
export type CardPlace = 'list' | 'search' | 'source'

export type ClueAction = 'call' | 'follow' | 'assign' | 'grab'

interface ClueCardRow extends CardRecord {
  tagList: { name: string }[]
  statusName: string
  /**
   * Set for the lead list alone and cut to the minute.
   */
  recycleTime?: string
  actions: { action: ClueAction; disabled?: boolean }[]
}

/**
 * The list type is looked at first, so a related list offers nothing even for a followed lead. A
 * lead that is neither followed nor pooled has no actions anywhere.
 */
function actionsOf(clue: ClueRecord, place: CardPlace, listType?: number): ClueCardRow['actions'] {
  if (listType === ListType.related) return []
  if (clue.status === ClueStatus.followed) {
    // Disabled buttons stay on the card instead of vanishing. Lists of a source leave the call
    // enabled even without a phone.
    const call = { action: 'call', disabled: place !== 'source' && !clue.phone?.trim() } as const
    const follow = { action: 'follow', disabled: place === 'search' && !clue.wechat?.trim() } as const
    // Compared with 0 exactly, so a record without can_edit still offers to follow; can_grab below
    // works the same way.
    return clue.can_edit === 0 ? [call] : [call, follow]
  }
  return clue.status === ClueStatus.pooled && clue.can_grab !== 0 && place !== 'search'
    ? [{ action: 'assign' }, { action: 'grab' }]
    : []
}

/** What every card of a lead shows. */
export const clueFacts = (clue: ClueRecord) => ({
  id: clue.id,
  name: clue.name,
  typeName: clue.type_name,
  wechat: clue.wechat,
  phone: clue.phone,
  isTop: clue.is_top,
  isRemind: clue.is_remind,
  isHelper: clue.is_helper,
  address: clue.address,
  updated: shortTime(clue.updated_at),
})

/**
 * Outside the lead list the spread of false adds no keys, so the last four fields are absent
 * there, not empty. In the search a pooled lead has a blank status name and offers no actions.
 */
export function clueCardRow(clue: ClueRecord, place: CardPlace, listType?: number): ClueCardRow {
  const canBePinned = clue.status === ClueStatus.followed || clue.status === ClueStatus.converted
  return {
    ...clueFacts(clue),
    lastFollowMsg: place === 'search' ? clue.last_follow_msg : clue.last_follow_msg?.replace('#', ''),
    tagList: (clue.tag_list ?? []).map(name => ({ name })),
    statusName: place === 'search' && clue.status === ClueStatus.pooled ? '' : clue.status_name,
    actions: actionsOf(clue, place, listType),
    ...(place === 'list' && {
      recycleTime: clue.recycle_time?.slice(0, 'yyyy-MM-dd hh:mm'.length),
      repeat_add_num: clue.repeat_add_num,
      lfs_username: clue.lfs_username,
      isMoreShow: listType === ListType.mine && canBePinned,
    }),
  }
}

/** Whether a lead goes back to the pool within a day. */
export const isUrgent = ({ status, recycle_time }: ClueRecord): boolean =>
  status === ClueStatus.followed && !!recycle_time && intervalTime(recycle_time) === 1

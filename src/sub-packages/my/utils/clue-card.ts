import type { ClueRecord } from '@/store/records/clues'

/** A lead as the list card takes it; a time of this year goes without the year. */
export function clueCard(clue: ClueRecord, year = new Date().getFullYear()) {
  const updated = clue.updated_at ?? ''
  return {
    id: clue.id,
    name: clue.name,
    typeName: clue.type_name,
    wechat: clue.wechat,
    phone: clue.phone,
    isTop: clue.is_top,
    isRemind: clue.is_remind,
    isHelper: clue.is_helper,
    address: clue.address,
    lastFollowMsg: clue.last_follow_msg,
    updated: updated.startsWith(String(year)) ? updated.slice(5, 16) : updated.slice(0, 16),
    isMoreShow: false,
    tag_list: (clue.tag_list ?? []).map(name => ({ name })),
  }
}

import type { InformationRow } from '@/components/clues-base-info/information-rows'
import type { ClueDetail } from '@/store/records/clues'
import { ClueStatus, ListType } from '@/utils/clue-codes'
import { shortTime } from '@/utils/dates'
import { mayChange } from '@/utils/rights'

/** Whether the user may work on a lead that is followed; who only sees it is refused everything. */
export const mayWorkOnClue = ({ follower_id, helpers = [] }: ClueDetail): boolean =>
  mayChange([follower_id, ...helpers.map(({ user_id }) => user_id)])

export const isEditable = (status: number, listType: number | undefined): boolean =>
  status === ClueStatus.followed && listType !== ListType.pool && listType !== ListType.related

/** A store has only one type of lead, so it isn't told. */
export function informationRows(clue: ClueDetail, isStore: boolean): InformationRow[] {
  return [
    ...(isStore ? [] : [{ title: '线索类型', value: clue.type_name }]),
    { title: '客户', value: clue.phone ? `${clue.name}/${clue.phone}` : clue.name },
    { title: '微信', value: clue.wechat },
    { title: '线索来源', value: clue.source_name },
    ...(clue.source_rel_id ? [{ title: clue.source_name, value: clue.source_rel_name }] : []),
    { title: '地址', value: clue.region_name },
    { title: '跟进人', value: clue.follow_user },
    { title: '协作人', value: clue.helpers?.map(({ name }) => name).join(',') },
    { title: '创建人', value: clue.creator },
    { title: '线索创建时间', value: clue.created_at },
    { title: '最后更新时间', value: shortTime(clue.updated_at) },
  ]
}

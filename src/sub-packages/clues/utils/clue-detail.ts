import type { InformationRow } from '@/components/clues-base-info/information-rows'
import type { ClueDetail } from '@/store/records/clues'
import { ClueStatus, ListType } from '@/utils/clue-codes'
import { shortTime } from '@/utils/dates'

type Editable = Pick<ClueDetail, 'status' | 'can_edit'>

/** Whether a lead takes changes in the role in which the user sees it. */
export const isEditable = ({ status, can_edit }: Editable, listType: number): boolean =>
  can_edit !== 0 &&
  status !== ClueStatus.converted &&
  status !== ClueStatus.invalid &&
  listType !== ListType.pool &&
  listType !== ListType.related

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

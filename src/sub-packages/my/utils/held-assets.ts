/*
 * Asks the store for one page of the leads or customers of a person who resigned, and types both
 * answers alike. Leads are reshaped into cards here, while customers pass through as the server
 * sends them.
 */
import { clueFacts } from '@/components/clue-cards/clue-card-row'
import type { CardRecord } from '@/components/page-list/card'
import { dispatch } from '@/store'
import type { Answer } from '@/store/call'
import type { ClueRecord } from '@/store/records/clues'
import type { PageData } from '@/store/records/common'

/** A lead or a customer of somebody who left, as the list card takes it. */
interface Asset extends CardRecord {
  id: number
  tag_list?: { name: string }[]
}
interface Wanted {
  resignUid: string
  page: number
  size: number
  search: string
}

const clueCard = (clue: ClueRecord): Asset => ({
  ...clueFacts(clue),
  lastFollowMsg: clue.last_follow_msg,
  isMoreShow: false,
  tag_list: (clue.tag_list ?? []).map(name => ({ name })),
})

/**
 * Only `search` is renamed, to `searchVal`; the other fields go out under their own names. A reply
 * without a list is handed on untouched, so the caller still sees its code.
 */
export async function askClues({ search, ...wanted }: Wanted): Answer<PageData<Asset>> {
  const reply = await dispatch('getCluePageList', { listType: 2, searchVal: search, ...wanted })
  return reply?.data?.list
    ? { ...reply, data: { ...reply.data, list: reply.data.list.map(clueCard) } }
    : (reply as Awaited<Answer<PageData<Asset>>>)
}

/**
 * This call takes the person as `resign_uid`, but `search` keeps its name.
 */
export const askCustomers = ({ resignUid, ...wanted }: Wanted) =>
  dispatch('getClientPageList', { data_type: 2, self: 1, resign_uid: resignUid, ...wanted }) as Answer<
    PageData<Asset>
  >

import type { CustomerRecord } from '@/store/records/customers'
import { shortTime } from '@/utils/dates'
import type { CardRecord } from '../page-list/card'

/**
 * How much a card tells. `full` has the marks of pin and reminder and the menu for pinning, `linked` has none of
 * them, and `found`, for search results, also keeps the time as it came and leaves out the condition tags.
 */
export type CustomerCardKind = 'full' | 'linked' | 'found'

interface CustomerCard {
  cardData: CardRecord
  tagList: { name: string }[]
}

export function customerCard(customer: CustomerRecord, kind: CustomerCardKind): CustomerCard {
  const { tag_list = [], condition_tag_list = [] } = customer
  if (kind === 'found') return { cardData: customer, tagList: tag_list }
  const cardData: CardRecord = {
    ...customer,
    updated: shortTime(customer.updated),
    ...(kind === 'full' && {
      isMoreShow: true,
      isTop: Number(customer.top_at !== 0),
      isRemind: customer.is_remind,
    }),
  }
  return { cardData, tagList: [...tag_list, ...condition_tag_list] }
}

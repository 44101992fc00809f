import type { SystemTagRecord } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import type { CustomerDetail } from '@/store/records/customers'
import { SourceSubType } from '@/utils/clue-codes'

type Saved = Pick<CustomerDetail, 'source_type_id' | 'source_id' | 'source_name' | 'recommend_name'>

interface SavedSource {
  first: SystemTagRecord
  second: Named | undefined
  /** What stands for both levels where there is one row only. */
  text: string
}

/** A customer's source among those of the company; nothing when he has none, or when it was deleted. */
export function savedSource(saved: Saved, sources: readonly SystemTagRecord[]): SavedSource | undefined {
  const { source_type_id, source_id, source_name, recommend_name } = saved
  const first = sources.find(({ id }) => id && id === source_type_id)
  if (!first) return undefined
  const shown = (text: string, name = source_name): SavedSource => ({
    first,
    second: source_id && name ? { id: source_id, name } : undefined,
    text,
  })
  switch (first.sub_type) {
    case SourceSubType.customer:
      return shown(recommend_name)
    case SourceSubType.referrer:
      return shown(source_name)
    case SourceSubType.partner:
      return shown(first.name)
    default: {
      // Tags, customers, referrers and partners are counted apart: the id tells nothing under another source.
      const childName = first.child?.find(({ id }) => id === source_id)?.name ?? ''
      return shown(first.child?.length ? childName : first.name, childName)
    }
  }
}

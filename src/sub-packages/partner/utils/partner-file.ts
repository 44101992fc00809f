import { shallowReactive } from 'vue'
import { byDay, type TimelineDay } from '@/components/time-line/time-line'
import { unlessRefused, useLastWish } from '@/flows/load'
import type { ClueRecord } from '@/store/records/clues'
import type { CustomerRecord } from '@/store/records/customers'
import type { PartnerRecord } from '@/store/records/sources'
import { ListType, SourceSubType } from '@/utils/clue-codes'

/** How the customer list calls a partner as a source. */
const FROM_PARTNER = 1
/** Of his leads, and of his customers. */
export const MOST_ROWS = 100
const firstRows = { page: 1, size: MOST_ROWS }

/** A partner, what came through him, and what was done with his record. A part is missing until it has been read. */
export interface PartnerFile {
  partner?: PartnerRecord
  clues?: ClueRecord[]
  customers?: CustomerRecord[]
  recordDays?: TimelineDay[]
  /** Why the parts that are missing are so. */
  missing: 'loading' | 'failed' | 'refused'
  /** Reads one part after the other; what can't be read stays as it was. */
  load(): Promise<void>
}

export function usePartnerFile(id?: number): PartnerFile {
  const lastWish = useLastWish()
  const file: PartnerFile = shallowReactive({
    missing: 'loading',
    async load() {
      file.missing = 'loading'
      const end = await lastWish(async ask => {
        file.partner = await ask('partnerDetail', { id })

        // Who may use partners need not have the right to leads or to customers.
        const ofPartner = { listType: ListType.ofSource, sourceType: SourceSubType.partner, sourceRelId: id }
        const clues = await unlessRefused(ask('getCluePageList', { ...firstRows, ...ofPartner }))
        if (clues) file.clues = clues.list ?? []
        const customers = await unlessRefused(
          ask('getClientPageList', { ...firstRows, source_type_id: FROM_PARTNER, source_id: id }),
        )
        if (customers) file.customers = customers.list ?? []

        const records = await ask('partnerGetRecordList', { id })
        file.recordDays = byDay(records ?? [], ({ user_name, content }) => ({ creator: user_name, content }))
      })
      if (end) file.missing = end === 'failed' ? 'failed' : 'refused'
    },
  })
  lastWish.catchUpWith(() => void file.load())
  return file
}

import { reactive } from 'vue'
import { useLoad, type Ask } from '@/flows/load'
import type { SystemTagRecord } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import { SourceSubType } from '@/utils/clue-codes'

const PARTNER_SOURCE = '合作伙伴'

/** A partner as the second level of a source. */
export const partnerChoice = ({ id, name, tag_name }: Named & { tag_name: string }): Named => ({
  id,
  name: `${name}（${tag_name}）`,
})

/**
 * Where a lead or a customer comes from: a source, and as its second level a customer, a referrer, a partner or a tag
 * below it. `source-rows.vue` shows it.
 */
export function useSourceChoice(readSources: (ask: Ask) => Promise<SystemTagRecord[]>) {
  const sources = useLoad(readSources)
  const chosen = reactive({
    first: undefined as SystemTagRecord | undefined,
    second: undefined as Named | undefined,
    /** The choice is a saved one, of which only the names are known. */
    isRestored: false,
  })
  const subType = () => chosen.first?.sub_type
  const hasPeople = () => subType() === SourceSubType.referrer || subType() === SourceSubType.partner

  const people = useLoad(async (ask): Promise<Named[]> => {
    if (subType() === SourceSubType.referrer) return (await ask('referrerGetList', { type: 1 })).list ?? []
    return subType() === SourceSubType.partner ? ((await ask('partnerGetList')) ?? []).map(partnerChoice) : []
  })

  const choice = {
    sources,
    /** The referrers or partners behind the source. */
    people,
    get first() {
      return chosen.first
    },
    get second() {
      return chosen.second
    },
    get hasPeople() {
      return hasPeople()
    },
    get secondChoices(): Named[] {
      if (hasPeople()) return people.data ?? []
      const { first, isRestored } = chosen
      return (isRestored ? sources.data?.find(({ name }) => name === first?.name) : first)?.child ?? []
    },
    get asksCustomer() {
      return subType() === SourceSubType.customer
    },
    get offersNewPartner() {
      return chosen.isRestored ? chosen.first?.name === PARTNER_SOURCE : subType() === SourceSubType.partner
    },
    /** Whether the source has a second level, which must then be chosen. */
    get hasSecond(): boolean {
      if (chosen.second) return true
      if (chosen.isRestored) return false
      // Referrers that could not be loaded are not taken for none.
      if (subType() === SourceSubType.referrer) return people.state !== 'empty'
      return choice.asksCustomer || choice.offersNewPartner || choice.secondChoices.length > 0
    },
    /** Takes one of `sources`; its second level is empty unless it is given. */
    choose(first: SystemTagRecord, second?: Named): void {
      Object.assign(chosen, { first, second, isRestored: false })
      void people.renew()
    },
    chooseSecond({ id, name }: Named): void {
      chosen.second = { id, name }
    },
    forgetSecond(): void {
      chosen.second = undefined
    },
    /** Shows what a record was saved with. Customers, referrers and partners are offered after a new choice only. */
    restore(first: Named, second: Named): void {
      Object.assign(chosen, { first, second: second.name ? second : undefined, isRestored: true })
    },
  }
  return choice
}

export type SourceChoice = ReturnType<typeof useSourceChoice>

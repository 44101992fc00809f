import { askToTheEnd, type Ask } from '@/flows/ask'
import { useSaver } from '@/flows/saver'
import { onShow } from '@/platform/pages'
import { dispatch } from '@/store'
import type { ClueConfig } from '@/store/records/clues'
import { layOver } from '@/utils/merge'

/** The `listType` with which the settings ask for tags and lead types. */
export const FOR_SETTINGS = 2

/** How many ms after the last tap a name is saved. */
export const NAME_SAVE_WAIT = 1000

const platforms = { company: 1, own: 2 }

type ClueRules = Omit<ClueConfig, 'id' | 'add_helper'>

/** Those of a company or a person who has never saved any. */
const initialRules: ClueRules = {
  recycle_day: 14,
  grab_limit: 0,
  grab_remind: 1,
  assign_remind: 1,
  recycle_remind: 1,
  daily_remind: 0,
  week_remind: 0,
}

const rulesToSave = (config: ClueRules) => ({
  recycleDay: config.recycle_day,
  grabLimit: config.grab_limit,
  grabRemind: config.grab_remind,
  assignRemind: config.assign_remind,
  recycleRemind: config.recycle_remind,
  dailyRemind: config.daily_remind,
  weekRemind: config.week_remind,
})

/** The company's rules for its leads or the user's own notices, saved as they are changed. */
export function useClueRules(whose: keyof typeof platforms) {
  const platform = platforms[whose]
  const read = async (ask: Ask): Promise<ClueRules> =>
    (await ask('getConfigurationDetail', { platform })) ?? initialRules
  const rules = useSaver({
    read,
    async send(config, saved) {
      // All rules are saved, and another administrator may have changed the others since.
      const changed = layOver(config, { ...saved }, await read(askToTheEnd))
      return dispatch('postConfigurationDetail', { platform, ...rulesToSave(changed) })
    },
  })
  onShow(() => void rules.load())

  const change = (field: keyof ClueRules, value: number) => rules.change({ ...rules.value!, [field]: value })
  return {
    rules,
    change,
    /** What a `switch-row` needs to show and change a field. */
    switchOf: (field: keyof ClueRules) => ({
      value: !!Number(rules.value?.[field]),
      disabled: !rules.value,
      onInput: (isOn: boolean) => change(field, Number(isOn)),
    }),
  }
}

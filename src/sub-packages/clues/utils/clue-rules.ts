import { askToTheEnd } from '@/flows/ask'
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

const rulesToSave = (config: ClueConfig) => ({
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
  const rules = useSaver({
    read: ask => ask('getConfigurationDetail', { platform }),
    async send(config, saved) {
      // All rules are saved, and another administrator may have changed the others since.
      const now = await askToTheEnd('getConfigurationDetail', { platform })
      const changed = layOver(config, { ...saved }, now)
      return dispatch('postConfigurationDetail', { platform, ...rulesToSave(changed) })
    },
  })
  onShow(() => void rules.load())

  const change = (field: keyof ClueConfig, value: number) => rules.change({ ...rules.value!, [field]: value })
  return {
    rules,
    change,
    /** What a `switch-row` needs to show and change a field. */
    switchOf: (field: keyof ClueConfig) => ({
      value: !!Number(rules.value?.[field]),
      disabled: !rules.value,
      onInput: (isOn: boolean) => change(field, Number(isOn)),
    }),
  }
}

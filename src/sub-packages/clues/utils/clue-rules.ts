import { useSaver } from '@/flows/saver'
import { onLoad } from '@/platform/pages'
import { dispatch } from '@/store'
import type { ClueConfig } from '@/store/records/clues'
import { takeChanges } from '@/utils/changes'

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
  let before = {}
  const rules = useSaver({
    async read(ask) {
      const config = await ask('getConfigurationDetail', { platform })
      before = rulesToSave(config)
      return config
    },
    // The other rules may have been changed by another administrator since.
    send: config =>
      dispatch('postConfigurationDetail', { platform, ...takeChanges(rulesToSave(config), before) }),
  })
  onLoad(() => void rules.load())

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

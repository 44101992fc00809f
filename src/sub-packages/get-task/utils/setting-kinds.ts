/*
 * Pairs each kind of point setting with its type code, its labels and a function that writes a
 * range. `SettingKind` comes from the keys, so a new entry widens the type by itself.
 */
import { filterMoneys } from '@/utils/money'
import { PointSettingType } from '@/utils/task-codes'

/** What tells the points for following leads from those for contract amounts. */
export const settingKinds = {
  clue: {
    type: PointSettingType.clue,
    title: '线索跟进状态积分设置',
    simpleHeading: '简单任务',
    conditionHeading: '条件任务',
    rangesHeading: '任务要求',
    rangeLabel: '完成时间',
    rangeUnit: '天',
    rangeText: (min: number, max: number) => `${min} - ${max}天`,
  },
  contract: {
    type: PointSettingType.contract,
    title: '合同金额积分设置',
    simpleHeading: '简单签单',
    conditionHeading: '条件签单',
    rangesHeading: '条件设置',
    rangeLabel: '金额要求',
    rangeUnit: '元',
    // Both ends go through `filterMoneys`, whereas days are written as they come.
    rangeText: (min: number, max: number) => `${filterMoneys(min)} - ${filterMoneys(max)} 元`,
  },
}

export type SettingKind = keyof typeof settingKinds

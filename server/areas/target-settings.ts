/*
 * Shows a company its target indicators and switches them open or closed. The list marks each
 * indicator by whether its key is among the open ones, and the setting route passes the chosen one
 * to toggleIndicator.
 */
import type { TargetIndicator } from '../../src/store/records/targets'
import { refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { indicatorsOf, IndicatorType, openIndicators, toggleIndicator } from '../model/target-indicators'

const [open, closed] = [1, 2]

const groups = [
  { name: '固定指标', type: IndicatorType.fixed },
  { name: '线索跟进阶段指标', type: IndicatorType.stage },
]

export default (api: Api): void => {
  api.get(
    '/manage/target/config/getList',
    'target_manage_use',
    { status: read.oneOf([open]).optional() },
    ({ status }, { db, company }): TargetIndicator[] | { name: string; list: TargetIndicator[] }[] => {
      const openKeys = openIndicators(db, company.id).map(({ key }) => key)
      const all = indicatorsOf(db, company.id).map(({ key, head }) => ({
        ...head,
        status: openKeys.includes(key) ? open : closed,
      }))
      // The filter accepts just the open state and gives a flat list; without it the reply is
      // grouped by type and includes closed indicators.
      if (status) return all.filter(indicator => indicator.status === status)
      return groups.map(({ name, type }) => ({
        name,
        list: all.filter(indicator => indicator.type === type),
      }))
    },
  )

  const toggleFields = { id: read.id(), field: read.text(30) }
  api.post(
    '/manage/target/config/updateSetting',
    'target_manage_setting',
    toggleFields,
    ({ id, field }, { db, company }) => {
      // Id and field must belong to the same indicator, otherwise the request is refused before
      // anything is switched.
      const indicator = indicatorsOf(db, company.id).find(
        ({ head }) => head.id === id && head.field === field,
      )
      if (!indicator) throw refuse('该指标不存在或已删除')
      toggleIndicator(db, company.id, indicator)
    },
  )
}

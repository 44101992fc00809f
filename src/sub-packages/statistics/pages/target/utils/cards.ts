/*
 * Builds the progress, trend and ranking cards, each with its own record and its own loading. The
 * trend and the ranking depend on an indicator in their record's picker, which starts empty here
 * and has to be filled before they ask the server for anything. `dataType` is a function, so each
 * load takes the view of that moment.
 */
import { useCard } from '../../../utils/card'
import { trendChart } from '../../../utils/charts'
import { datesOf, newRecord, periods } from '../../../utils/commom'
import { chosenIndicator, indicatorFields, rankingQuery, rankingRows } from './indicators'

/**
 * The empty `dateList` takes away the standard periods that `newRecord` would otherwise give; the
 * month comes from `datesOf` instead.
 */
export const monthRecord = (title: string) => newRecord({ title, dateList: [], hasMonthRow: true })

/** The three cards of the target statistics, for the view that is shown. */
export function useTargetCards(dataType: () => number) {
  const progress = useCard(monthRecord('总进度'), async (ask, _, record) => ({
    rows: await ask('getSpeedList', { data_type: dataType(), stat_time: datesOf(record).dateNum }),
  }))

  const trend = useCard(
    newRecord({ title: '趋势', dateList: periods.leadAndTargetTrends }),
    async (ask, { timeType, time }, record) => {
      const name = chosenIndicator(record)?.name
      // Content without a chart counts as empty, so the card needs no request to show that.
      if (name === undefined) return {}
      const query = { ...indicatorFields(record), dataType: dataType(), timetype: timeType, statTime: time }
      const points = (await ask('getTargetTrendList', query)) ?? []
      const days = points.map(({ stat_time, num }) => ({ stat_date: stat_time, data: [{ name, num }] }))
      return { chartOption: trendChart(days, [1, 3, 5, 7]) }
    },
  )

  const ranking = useCard({ ...monthRecord('排名'), sortType: 'desc' }, async (ask, _, record) => {
    if (!chosenIndicator(record)) return { rows: [], total: 0 }
    const { list = [], total } = await ask('getTargetStatToBTopList', {
      ...rankingQuery(record),
      page: 1,
      size: 10,
    })
    return { rows: rankingRows(list), total }
  })

  return { progress, trend, ranking }
}

/*
 * Checks the shares of funnelStages and the dialog lines that both funnel kinds make of them.
 */
import { expect, test } from 'vitest'
import { conversionFunnel, followFunnel, funnelStages } from './funnel'

const stagesOf = (counts: number[]) => funnelStages(counts.map(num => ({ name: '', num })))

// In the first row 45 of 120 is 37.50% and 30 of 120 is 25.00%. The last stage has no next one,
// which counts as 0. An empty stage shows 100% if the stage compared with it has a count,
// otherwise 0%.
test.each([
  [[120, 45, 30], '37.50% 66.67% 0.00%', '25.00% 66.67% 100.00%'],
  [[0, 5], '100% 0.00%', '100% 100.00%'],
  [[0, 0], '0% 0%', '0% 0%'],
  [[2, 5, 0], '250.00% 0.00% 0%', '0.00% 0.00% 0%'],
  [[], '', ''],
])('the shares of %j', (counts, toNext, toLast) => {
  const stages = stagesOf(counts)
  expect(stages.map(stage => stage.proportion).join(' ')).toBe(toNext)
  expect(stages.map(stage => stage.signContract).join(' ')).toBe(toLast)
})

test.each([
  [conversionFunnel, ['', '阶段转化率(线索转客户):37.50%', '阶段转化率(客户转签约):66.67%']],
  [followFunnel, ['签约转化率:25.00%', '阶段转化率:37.50% 签约转化率:66.67%', '阶段转化率:66.67%']],
])('the dialogs of $title', (kind, dialogs) => {
  const stages = stagesOf([120, 45, 30])
  const rates = stages.map((_, position) => kind.ratesOf(stages, position))
  expect(rates.map(lines => lines.map(({ label, share }) => label + share).join(' '))).toEqual(dialogs)
})

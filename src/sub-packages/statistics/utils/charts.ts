import type { EChartsOption, PieSeriesOption } from 'echarts'
import { formatDate } from '@/utils/dates'

const lineColors = [
  '#F77033',
  '#D79FFB',
  '#5B8FF9',
  '#72D2AC',
  '#F7C739',
  '#5A5476',
  '#1787F8',
  '#EF4A3E',
  '#F16359',
  '#66728A',
  '#69B11E',
]
const ringColors = [
  '#5B8FF9',
  '#72D2AC',
  '#F7C739',
  '#5A5476',
  '#D79FFB',
  '#1787F8',
  '#EF4A3E',
  '#F16359',
  '#66728A',
  '#F77033',
  '#69B11E',
]
const legend = { type: 'scroll', left: 'center', icon: 'circle', itemWidth: 8, itemHeight: 8 } as const

interface Count {
  name: string
  num: number | string
}
interface Day {
  stat_date: string
  data?: readonly Count[]
}

/** The labels of the days, and the values of each name in the order in which the names are met. */
export function categoryAssemblyData(days: readonly Day[]) {
  const lines = new Map<string, number[]>()
  for (const { name, num } of days.flatMap(({ data = [] }) => data))
    lines.set(name, [...(lines.get(name) ?? []), Number(num)])
  return {
    xAxisData: days.map(day => formatDate(day.stat_date, 'MM-dd')),
    seriesData: [...lines].map(([name, data]) => ({ name, data })),
  }
}

/** One line for each name; nothing without values. */
export function trendChart(days: readonly Day[] = [], markedDays = [1, 2, 3, 7]): EChartsOption | undefined {
  const { xAxisData, seriesData } = categoryAssemblyData(days)
  if (!seriesData.length) return undefined
  // A week is read at a glance; longer spans get a slider to look closer.
  const isLong = days.length > 8
  const sliderRoom = isLong ? 38 : 0
  const isCounted = seriesData.every(({ data }) => data.every(Number.isInteger))
  return {
    color: lineColors,
    grid: { left: '3%', right: '3%', top: 20, bottom: sliderRoom + 64 },
    tooltip: { trigger: 'axis' },
    legend: { ...legend, bottom: sliderRoom },
    dataZoom: isLong
      ? [
          {
            type: 'slider',
            height: 30,
            left: 16,
            right: 16,
            bottom: 4,
            brushSelect: false,
            showDetail: false,
          },
        ]
      : [],
    xAxis: { type: 'category', data: xAxisData, axisLabel: { rotate: 58 } },
    yAxis: { type: 'value', minInterval: isCounted ? 1 : 0 },
    series: seriesData.map(line => ({
      ...line,
      type: 'line',
      smooth: true,
      smoothMonotone: 'x',
      markLine: {
        silent: true,
        z: 1,
        symbol: 'none',
        label: { show: false },
        data: markedDays.map(xAxis => ({ xAxis })),
      },
    })),
  }
}

/** The shares of a whole as a pie; nothing when there is nothing to share. */
export function pieChart(
  parts: readonly Count[],
  colors: readonly string[],
  shape: PieSeriesOption,
): EChartsOption | undefined {
  const data = parts
    .map(({ name, num }, index) => ({ name, value: Number(num), itemStyle: { color: colors[index] } }))
    .filter(({ name, value }) => name && value)
  if (!data.length) return undefined
  // The library rounds its own shares so that they add up to 100, which gives equal parts unequal shares.
  const total = data.reduce((sum, { value }) => sum + value, 0)
  const shareOf = (value: unknown) => `${Number(((Number(value) / total) * 100).toFixed(1))}%`
  return {
    tooltip: { trigger: 'item' },
    // All names stand under the pie as long as there is room for them.
    legend: { ...legend, type: data.length > 15 ? 'scroll' : 'plain', bottom: 4, padding: 0 },
    series: [
      {
        type: 'pie',
        label: {
          formatter: ({ value }) => `${Number(value)} : (${shareOf(value)})`,
          overflow: 'break',
          bleedMargin: 0,
        },
        labelLine: { length: 8, length2: 6 },
        tooltip: { formatter: ({ name, value }) => `${name} : ${Number(value)}(${shareOf(value)})` },
        emphasis: { itemStyle: { shadowBlur: 10, shadowColor: 'rgba(0, 0, 0, 0.5)' } },
        data,
        ...shape,
      },
    ],
  }
}

/** Any wider, and the labels beside a pie would leave a narrow screen. */
export const PIE_RADIUS = '50%'

export const ringChart = (parts: readonly Count[] = []) =>
  pieChart(parts, ringColors, {
    radius: ['32%', PIE_RADIUS],
    // Many names take several lines below.
    center: ['50%', parts.length > 4 ? '40%' : '46%'],
    itemStyle: { borderRadius: 10, borderColor: '#fff', borderWidth: 2 },
  })

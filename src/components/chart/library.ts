import { BarChart, GaugeChart, LineChart, PieChart } from 'echarts/charts'
import {
  DataZoomSliderComponent,
  GridComponent,
  LegendPlainComponent,
  MarkLineComponent,
  TooltipComponent,
} from 'echarts/components'
import { init, use, type EChartsType } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

// Zooming by a gesture inside a chart is left out: it would take the finger that scrolls the page.
use([
  BarChart,
  GaugeChart,
  LineChart,
  PieChart,
  DataZoomSliderComponent,
  GridComponent,
  LegendPlainComponent,
  MarkLineComponent,
  TooltipComponent,
  CanvasRenderer,
])

/** A chart in the element, in the colours of the app's theme. */
export function createChart(element: HTMLElement): EChartsType {
  const style = getComputedStyle(element)
  const themed = (name: string) => style.getPropertyValue(name).trim()
  const label = { color: themed('--c-text-2'), fontSize: 11 }
  return init(element, {
    textStyle: { fontFamily: themed('--font') },
    categoryAxis: {
      axisLabel: label,
      axisTick: { show: false },
      axisLine: { lineStyle: { color: themed('--c-border') } },
    },
    valueAxis: { axisLabel: label, splitLine: { lineStyle: { color: themed('--c-line') } } },
    legend: { textStyle: { ...label, fontSize: 12 }, icon: 'circle', itemWidth: 8, itemHeight: 8 },
    tooltip: { textStyle: { color: themed('--c-text'), fontSize: 12 } },
    pie: { label },
  })
}

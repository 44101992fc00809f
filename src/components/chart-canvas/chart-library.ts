import { BarChart, LineChart, PieChart } from 'echarts/charts'
import {
  DataZoomSliderComponent,
  GridComponent,
  LegendComponent,
  MarkLineComponent,
  TooltipComponent,
} from 'echarts/components'
import { init, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'

// Zooming by touch inside the plot is left out: it would take the finger that scrolls the page.
use([
  BarChart,
  LineChart,
  PieChart,
  DataZoomSliderComponent,
  GridComponent,
  LegendComponent,
  MarkLineComponent,
  TooltipComponent,
  LabelLayout,
  SVGRenderer,
])

/** A chart in the app's theme. */
export function createChart(element: HTMLElement) {
  const style = getComputedStyle(element)
  const color = (name: string) => style.getPropertyValue(`--c-${name}`).trim()
  const words = { color: color('text-2'), fontSize: 11 }
  const axis = {
    axisLabel: words,
    axisLine: { lineStyle: { color: color('border') } },
    splitLine: { lineStyle: { color: color('line') } },
  }
  const theme = {
    textStyle: { fontFamily: style.fontFamily },
    categoryAxis: axis,
    valueAxis: axis,
    legend: { textStyle: { ...words, fontSize: 12 }, pageTextStyle: words, pageIconColor: color('primary') },
    pie: { label: words },
    markLine: { lineStyle: { color: color('line') } },
    // Names come from people, so a tooltip is drawn as text and never as HTML.
    tooltip: { renderMode: 'richText', confine: true, textStyle: { color: color('text'), fontSize: 12 } },
  }
  return init(element, theme, { renderer: 'svg' })
}

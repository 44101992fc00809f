import { PieChart } from 'echarts/charts'
import { TooltipComponent } from 'echarts/components'
import { init, use, type ECharts } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'

// Only the kinds of charts that the app draws: each one adds to the download.
use([PieChart, TooltipComponent, LabelLayout, SVGRenderer])

export function createChart(element: HTMLElement): ECharts {
  const { fontFamily } = getComputedStyle(element)
  // Tooltips hold names that people wrote, so they are drawn as text, never as HTML.
  const theme = { textStyle: { fontFamily }, tooltip: { renderMode: 'richText', confine: true } }
  return init(element, theme, { renderer: 'svg' })
}

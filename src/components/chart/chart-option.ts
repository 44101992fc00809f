import type { EChartsOption } from 'echarts'

export type ChartOption = EChartsOption

/** Names come from people, so a tooltip is drawn as text and never as HTML. */
export const withTextTooltip = (option: ChartOption): ChartOption =>
  option.tooltip
    ? { ...option, tooltip: { ...[option.tooltip].flat()[0], renderMode: 'richText', confine: true } }
    : option

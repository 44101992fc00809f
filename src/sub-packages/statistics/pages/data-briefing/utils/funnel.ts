import type { NamedCount } from '@/store/records/common'

export interface FunnelStage {
  name: string
  value: number
  /** The share of this stage that reached the next one. */
  proportion: string
  /** The share of this stage that reached the last one. */
  signContract: string
}

/** A line of a stage's dialog. */
interface Rate {
  label: string
  share: string
  isStressed?: boolean
}

/** What sets a funnel apart from another. */
export interface FunnelKind {
  title: string
  /** Further stages keep the last one. */
  colors: readonly string[]
  ratesOf(stages: readonly FunnelStage[], position: number): Rate[]
}

function share(part: number, whole: number): string {
  if (!whole) return part ? '100%' : '0%'
  return `${((part / whole) * 100).toFixed(2)}%`
}

export function funnelStages(counts: readonly NamedCount[] = []): FunnelStage[] {
  const values = counts.map(({ num }) => Number(num) || 0)
  return counts.map(({ name }, position) => {
    const value = values[position]!
    return {
      name,
      value,
      proportion: share(values[position + 1] ?? 0, value),
      signContract: share(values.at(-1)!, value),
    }
  })
}

export const conversionFunnel: FunnelKind = {
  title: '从线索到成交转化分析',
  colors: ['#68DFC5', '#7DA9FF', '#F7C739'],
  ratesOf(stages, position) {
    const step = ['线索转客户', '客户转签约'][position - 1]
    return step ? [{ label: `阶段转化率(${step}):`, share: stages[position - 1]!.proportion }] : []
  },
}

export const followFunnel: FunnelKind = {
  title: '线索跟进阶段漏斗',
  colors: ['#65D9C0', '#62DEEE', '#63CAEF', '#76ACFF', '#CEA9FF', '#FFAF32', '#F7C739', '#FFA288'],
  ratesOf(stages, position) {
    const rates: Rate[] = []
    if (position > 0) rates.push({ label: '阶段转化率:', share: stages[position - 1]!.proportion })
    if (position < stages.length - 1)
      rates.push({ label: '签约转化率:', share: stages[position]!.signContract, isStressed: true })
    return rates
  },
}

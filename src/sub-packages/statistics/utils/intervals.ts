import { filterMoney } from '@/utils/money'

/** The two fields of a row, as they are shown: "1,000". */
export interface AmountInterval {
  min_money: string
  max_money: string
}

/** A whole amount with grouped digits; what is no amount becomes 0. */
export function tidyAmount(typed: string | number): string {
  const amount = Number(String(typed).replaceAll(',', ''))
  return filterMoney(amount > 0 && amount <= Number.MAX_SAFE_INTEGER / 100 ? amount : 0, false)
}
export const plainAmount = (typed: string): string => tidyAmount(typed).replaceAll(',', '')
const valueOf = (typed: string) => Number(plainAmount(typed))

export const isReversed = (row: AmountInterval): boolean => valueOf(row.min_money) > valueOf(row.max_money)

/** The row that follows the last one; none while that has no end. */
export function nextInterval(last?: AmountInterval): AmountInterval | undefined {
  if (!last) return { min_money: '0', max_money: '1,000' }
  return last.max_money ? { min_money: tidyAmount(valueOf(last.max_money) + 1), max_money: '' } : undefined
}

/** Why the intervals can't be saved. They may touch and may leave gaps. */
export function intervalFault(rows: readonly AmountInterval[]): string | undefined {
  for (const [index, row] of rows.entries()) {
    const number = index + 1
    const next = rows[number]
    if (!row.min_money) return `请完善第${number}组开始区间值`
    if (!row.max_money) return `请完善第${number}组的结束区间值`
    if (isReversed(row)) return `第${number}组的开始区间不能大于结束区间，请重新输入`
    if (next && valueOf(next.min_money) < valueOf(row.max_money))
      return `第${number + 1}组的开始区间不能小于第${number}组结束区间，请重新输入`
  }
}

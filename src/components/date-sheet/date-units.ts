import type { PickerOption } from 'vant'

const units: Record<string, string> = { year: '年', month: '月', day: '日' }

/** Writes a row of a date wheel with its unit: "2025年". */
export const withUnit = (wheel: string, row: PickerOption): PickerOption => ({
  ...row,
  text: `${row.text}${units[wheel]}`,
})

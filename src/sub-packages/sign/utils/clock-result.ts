/*
 * Turns a finished clocking into the title and rows that are shown for it, and holds the one on
 * display. commuteResult and visitResult both build a ClockResult, which is handed to show of
 * useClockResult.
 */
import { onScopeDispose, shallowReactive } from 'vue'
import type { VisitedPerson } from '@/store/records/attendance'
import { Abnormality, abnormalityNames, commuteTypeNames, VisitedType } from '@/utils/attendance-codes'
import { phoneOf } from './visited'

export interface ResultRow {
  label: string
  value: string
  valueError?: boolean
  error?: string
  imagePaths?: string[]
}

export interface ClockResult {
  title: string
  /** Late, or left early. */
  isFail: boolean
  signInfo: ResultRow[]
}

/**
 * Without an abnormality, or with one that is neither late nor early leave, the title stays plain
 * and the time row carries no error.
 */
export function commuteResult(type: number, time: string, place: string, abnormality?: number): ClockResult {
  const isFail = abnormality === Abnormality.late || abnormality === Abnormality.earlyLeave
  const error = isFail ? abnormalityNames[abnormality] : undefined
  return {
    title: error ? `打卡完成·${error}` : '打卡完成',
    isFail,
    signInfo: [
      { label: '上下班打卡', value: commuteTypeNames[type]! },
      { label: '时间', value: time, valueError: isFail, error },
      { label: '位置', value: place },
    ],
  }
}

export const visitResult = (
  label: string,
  time: string,
  place: string,
  visited: VisitedPerson,
  { remark, imagePaths }: { remark: string; imagePaths: string[] },
): ClockResult => ({
  title: '外出打卡完成',
  isFail: false,
  signInfo: [
    { label: '外出打卡', value: label },
    { label: '时间', value: time },
    { label: '位置', value: place },
    {
      label: visited.type === VisitedType.customer ? '客户' : '线索',
      value: `${visited.title} ${phoneOf(visited)}`,
    },
    { label: '备注', value: remark, imagePaths },
  ],
})

/** The result that takes the place of the button for three seconds. */
export function useClockResult() {
  let timer: ReturnType<typeof setTimeout> | undefined
  // Shallow: a new result is noticed, a change inside the shown one is not, so replace it whole.
  const result = shallowReactive({
    shown: undefined as ClockResult | undefined,
    show(shown: ClockResult): void {
      // Without this, a result shown 2 s after another would vanish after 1 s, by the older timer.
      clearTimeout(timer)
      result.shown = shown
      timer = setTimeout(result.hide, 3000)
    },
    hide(): void {
      clearTimeout(timer)
      result.shown = undefined
    },
  })
  // hide also clears the timer, so none fires once the scope is gone.
  onScopeDispose(result.hide)
  return result
}

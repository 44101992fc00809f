/*
 * Mounts both rings and reads back what they draw. `show` renders a component from props that a
 * test can change afterwards, and `bar` turns the drawn path into angles, so a change must be
 * followed by `nextTick` before it is read. The angles hold for the default size of 110 px, whose
 * centre is at 55.
 */
import { createApp, h, nextTick, shallowReactive, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import CustomProgress from '../custom-progress/custom-progress.vue'
import WorkChart from '../work-chart/work-chart.vue'

/** Where the bar begins and how far it goes, in degrees. */
function bar(): [number, number] {
  const path = document.querySelector('.bar')?.getAttribute('d')
  if (!path) return [0, 0]
  // The nine numbers are the start point, the arc's two radii, rotation, long-arc flag and sweep
  // flag, then its end point.
  const [x0, y0, , , , isLong, , x1, y1] = path.match(/-?[\d.]+/g)!.map(Number) as number[]
  const angle = (x: number, y: number) => (Math.atan2(y - 55, x - 55) * 180) / Math.PI
  // Adding 720 keeps the difference positive: from 120 to 60 degrees it is -60, then 660, which
  // leaves 300.
  const degrees = (angle(x1!, y1!) - angle(x0!, y0!) + 720) % 360
  expect(degrees > 180).toBe(isLong === 1)
  return [Math.round(angle(x0!, y0!)), Math.round(degrees * 10) / 10]
}

// `bar` searches the whole document, so rings of earlier tests must be gone.
beforeEach(() => document.body.replaceChildren())

function show(component: Component, given: Record<string, unknown>) {
  const props = shallowReactive<Record<string, unknown>>({ canvasId: 'ring', ...given })
  const host = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => h(component, props))
  app.mount(host)
  return { props, text: () => host.textContent!.replace(/\s/g, '') }
}

// The full bar spans 300 degrees in one ring and 264 in the other; 45.8 counts as 45, which gives
// 135.
test.each([
  [CustomProgress, 100, [120, 300]],
  [CustomProgress, 45.8, [120, 135]],
  [CustomProgress, -3, [0, 0]],
  [CustomProgress, NaN, [0, 0]],
  [WorkChart, 90, [140, 237.6]],
  [WorkChart, 100, [140, 264]],
])('the bar ends at the whole part of the value', (component, value, ends) => {
  show(component, { chartInfo: { value } })
  expect(bar()).toEqual(ends)
})

test('a target ring shows what the page gives beside the record', async () => {
  const { props, text } = show(CustomProgress, {
    chartInfo: { value: 50, done: '完成1单', target: '目标2单', title: '签单' },
    valueNum: 0,
    titleText: '回款',
  })
  expect(text()).toBe('完成1单目标2单回款')
  expect(bar()[1]).toBe(150)

  Object.assign(props, { valueNum: 10, doneText: '完成3单', titleText: '' })
  await nextTick()
  expect(text()).toBe('完成3单目标2单回款')
  expect(bar()[1]).toBe(30)

  props.valueNum = 0
  await nextTick()
  expect(bar()[1]).toBe(0)

  // The page's count is still 0 and its title empty, so the new record supplies both, while the
  // page's done text stays in front.
  props.chartInfo = { value: 20, done: '完成9单', title: '签单' }
  await nextTick()
  expect(text()).toBe('完成3单签单')
  expect(bar()[1]).toBe(60)
})

test('attendance counts of 0 leave those of the record, and count later', async () => {
  const { props, text } = show(WorkChart, { chartInfo: { value: 90, normal: 18, abnormal: 2 } })
  expect(text()).toBe('异常2天正常18天')
  props.abnormalNum = 3
  props.unit = '人'
  // Without this tick the 3 and the 0 would fall into one update, and watchers would see just the
  // last values.
  await nextTick()
  props.abnormalNum = 0
  props.unit = ''
  await nextTick()
  expect(text()).toBe('异常0人正常18人')
})

test('a new record is drawn by a new bar, which grows from 0', async () => {
  const { props } = show(CustomProgress, { chartInfo: { value: 100 } })
  const first = document.querySelector('.bar')
  props.chartInfo = { value: 60 }
  await nextTick()
  expect(document.querySelector('.bar')).not.toBe(first)
  expect(document.querySelectorAll('.bar')).toHaveLength(1)
})

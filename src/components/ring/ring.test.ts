import { createApp, h, nextTick, shallowReactive, type Component } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import CustomProgress from '../custom-progress/custom-progress.vue'
import WorkChart from '../work-chart/work-chart.vue'

/** The last arc on each canvas, as [first degree, degrees covered]. */
let arcs: Record<string, [number, number]>
let still: boolean

const degrees = (radians: number) => Math.round((radians * 1800) / Math.PI) / 10
const nextFrame = () => new Promise(requestAnimationFrame)

beforeEach(() => {
  arcs = {}
  still = true
  vi.stubGlobal('matchMedia', () => ({ matches: still }))
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement) {
    return {
      setTransform() {},
      clearRect() {},
      beginPath() {},
      stroke() {},
      createLinearGradient: () => ({ addColorStop() {} }),
      arc: (_x: number, _y: number, _r: number, from: number, to: number) => {
        arcs[this.id] = [degrees(from), degrees(to - from)]
      },
    }
  } as unknown as HTMLCanvasElement['getContext']
})

function show(component: Component, given: Record<string, unknown>) {
  const props = shallowReactive<Record<string, unknown>>({ canvasId: 'ring', ...given })
  const host = document.createElement('div')
  const app = createApp(() => h(component, props))
  app.mount(host)
  return { props, app, text: () => host.textContent!.replace(/\s/g, '') }
}

test.each([
  [CustomProgress, 100, [-240, 300]],
  [CustomProgress, 45.8, [-240, 135]],
  [CustomProgress, -3, [-240, 0]],
  [CustomProgress, NaN, [-240, 0]],
  [WorkChart, 90, [-220, 237.6]],
  [WorkChart, 100, [-220, 264]],
])('the bar ends at the whole part of the value', async (component, value, bar) => {
  show(component, { chartInfo: { value } })
  await nextFrame()
  expect(arcs.ringBar).toEqual(bar)
})

test('a target ring shows what the page gives beside the record', async () => {
  const { props, text } = show(CustomProgress, {
    chartInfo: { value: 50, done: '完成1单', target: '目标2单', title: '签单' },
    valueNum: 0,
    titleText: '回款',
  })
  await nextFrame()
  expect(text()).toBe('完成1单目标2单回款')
  expect(arcs.ringBar![1]).toBe(150)

  Object.assign(props, { valueNum: 10, doneText: '完成3单', titleText: '' })
  await nextTick()
  expect(text()).toBe('完成3单目标2单回款')
  expect(arcs.ringBar![1]).toBe(30)

  props.valueNum = 0
  await nextTick()
  expect(arcs.ringBar![1]).toBe(0)

  props.chartInfo = { value: 20, done: '完成9单', title: '签单' }
  await nextTick()
  expect(text()).toBe('完成3单签单')
  expect(arcs.ringBar![1]).toBe(60)
})

test('attendance counts of 0 leave those of the record, and count later', async () => {
  const { props, text } = show(WorkChart, { chartInfo: { value: 90, normal: 18, abnormal: 2 } })
  await nextFrame()
  expect(text()).toBe('异常2天正常18天')
  props.abnormalNum = 3
  props.unit = '人'
  await nextTick()
  props.abnormalNum = 0
  props.unit = ''
  await nextTick()
  expect(text()).toBe('异常0人正常18人')
})

test('a ring that is drawn anew while it grows has one bar, and none once it is gone', async () => {
  still = false
  const frames = new Map<number, () => void>()
  let id = 0
  vi.stubGlobal('requestAnimationFrame', (frame: () => void) => (frames.set(++id, frame), id))
  vi.stubGlobal('cancelAnimationFrame', (frame: number) => frames.delete(frame))
  const { props, app } = show(CustomProgress, { chartInfo: { value: 100 } })
  props.chartInfo = { value: 60 }
  await nextTick()
  expect(frames.size).toBe(1)
  app.unmount()
  expect(frames.size).toBe(0)
})

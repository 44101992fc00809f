// The kit's wheels are heavy and stand in closed sheets, so a page opens without them. The build puts these in place
// of `van-picker`, `van-date-picker` and `van-time-picker`.
import { defineAsyncComponent, type Component } from 'vue'
import { showToast } from './feedback'

const onDemand = (name: 'Picker' | 'DatePicker' | 'TimePicker') =>
  defineAsyncComponent<Component>({
    loader: async () => (await import('./sheets/wheels'))[name],
    // A sheet makes its wheels only once, so they have to come by themselves when the network is back.
    onError(_error, retry, _giveUp, attempts) {
      if (attempts === 1) showToast('打开失败，请检查网络后重试')
      setTimeout(retry, 2000)
    },
  })

export const Picker = onDemand('Picker')
export const DatePicker = onDemand('DatePicker')
export const TimePicker = onDemand('TimePicker')

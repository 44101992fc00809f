import 'vant/es/date-picker/style/index'
import 'vant/es/picker/style/index'
import 'vant/es/time-picker/style/index'

export { DatePicker } from 'vant/es/date-picker'
export { Picker } from 'vant/es/picker'
export { TimePicker } from 'vant/es/time-picker'

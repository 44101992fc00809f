import { VantResolver } from '@vant/auto-import-resolver'

const kit = VantResolver()
/** Unit tests get them at once. */
const wheels = process.env.VITEST ? [] : ['Picker', 'DatePicker', 'TimePicker']

/**
 * Finds the control behind a `van-` element in its own module. Through the kit's index, which imports them all, the
 * first screen would bring every control that any page uses. The wheels come on demand.
 */
export const kitControls = {
  ...kit,
  resolve(element: string) {
    const control = kit.resolve(element)
    if (control && wheels.includes(control.name)) return { name: control.name, from: '@/platform/wheels' }
    return control && { ...control, from: control.sideEffects!.replace('/style/index', '/index.mjs') }
  },
}

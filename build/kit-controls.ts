import { VantResolver } from '@vant/auto-import-resolver'

const kit = VantResolver()

/**
 * Finds the control behind a `van-` element in its own module. Through the kit's index, which imports them all, the
 * first screen would bring every control that any page uses.
 */
export const kitControls = {
  ...kit,
  resolve(element: string) {
    const control = kit.resolve(element)
    return control && { ...control, from: control.sideEffects!.replace('/style/index', '/index.mjs') }
  },
}

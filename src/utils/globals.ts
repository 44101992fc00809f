import type { App } from 'vue'
import { showToast } from '@/platform/feedback'
import { signedIn, state } from '@/store'
import * as filters from './filters'
import * as form from './form'
import { navigate, navigateBack } from './navigation'
import * as utils from './utils'

const values = {
  $utils: utils,
  $form: form,
  $filters: filters,
  navigate,
  navigateBack,
  showToast: (text: string) => showToast(text),
  /** Whether the user holds a permission, such as "examine_setting". */
  auth: utils.todoAuth,
}

/** The members whose values follow the store. */
const computed = {
  /** Whether the user leads a department. */
  $isManage: () => Number(signedIn.value.is_manage) === 1,
  /** The user's role in his company; 1, 2 and 3 are its administrators. */
  $role: () => signedIn.value.role,
  theme: () => state.common.theme,
}

type Values = typeof values
type Computed = { [K in keyof typeof computed]: ReturnType<(typeof computed)[K]> }

declare module 'vue' {
  interface ComponentCustomProperties extends Values, Readonly<Computed> {}
}

/** Gives every template the members that all of them may use. Scripts import what they use. */
export function registerGlobals(app: App): void {
  const members = app.config.globalProperties
  Object.assign(members, values)
  for (const [name, get] of Object.entries(computed))
    Object.defineProperty(members, name, { get, enumerable: true })
}

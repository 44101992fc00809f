import type { Named } from '@/store/records/common'

/** The default collaborators of a lead type, as their form holds them. */
interface HelperRule {
  type?: number
  type_name: string
  user_list: Named[]
  auto_assign: number
  auto_user_list: Named[]
  /** The type has this rule on the server already. */
  isStored: boolean
}

export const blankRule = (): HelperRule => ({
  type_name: '',
  user_list: [],
  auto_assign: 1,
  auto_user_list: [],
  isStored: false,
})

/**
 * The form once a lead type is known. A save replaces the type's rule, so one that exists is shown; else what the user
 * has entered stays, unless it is the rule of the type that he chose before.
 */
export function ruleOfType(loaded: Omit<HelperRule, 'isStored'>, form = blankRule()): HelperRule {
  if (loaded.user_list.length || loaded.auto_user_list.length) return { ...loaded, isStored: true }
  return { ...(form.isStored ? blankRule() : form), type: loaded.type, type_name: loaded.type_name }
}

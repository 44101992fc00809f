import type { TypePolicyRecord } from '@/store/records/clues'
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
export function ruleOfType(loaded: TypePolicyRecord, form = blankRule()): HelperRule {
  const { type, type_name, user_list = [], auto_user_list = [], auto_assign } = loaded
  const isStored = user_list.length + auto_user_list.length > 0
  if (isStored) return { type, type_name, user_list, auto_assign, auto_user_list, isStored }
  return { ...(form.isStored ? blankRule() : form), type, type_name }
}

/*
 * Reads from the page's query how people are to be picked, and commits the choice to the store
 * before going back. A choice that `ensure` turns down leaves the page open with a toast.
 */
import { backWhenForgotten } from './pick'
import { useQuery } from './query'
import { showToast } from '@/platform/feedback'
import { commit } from '@/store'
import type { Contact } from '@/store/modules/my'
import { navigateBack } from '@/utils/navigation'

/** What the pickers of people are asked for, and how they hand back the choice. */
export function useContactPicker({ withUserId = false } = {}) {
  const { type, allowNull, excludeId } = useQuery({ type: '', allowNull: false, excludeId: '' })
  const isMultiple = type === 'checkbox'
  backWhenForgotten()

  function only({ id, name, picture, picture_url }: Contact): Contact {
    return { id, name, picture, picture_url, ...(withUserId && { user_id: id }) }
  }

  return {
    type: isMultiple ? ('checkbox' as const) : ('radio' as const),
    excludeId,
    ensure(picked: Contact[]): void {
      const [first] = picked
      if (!first && !allowNull) return showToast('请选择人员')
      // With `allowNull` an empty choice commits an empty list here, while a single choice commits
      // nothing and just goes back.
      if (isMultiple) commit('setSelectedContacts', [...picked])
      else if (first) commit('setSelectedContacts', only(first))
      navigateBack()
    },
  }
}

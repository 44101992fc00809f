/*
 * Deletes a grouping and reports success only for reply code 0; a missing reply counts as failure.
 */
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'

export async function removeGrouping(id: number): Promise<boolean> {
  if ((await dispatch('delTaskDrouping', { id }))?.code !== 0) return false
  showToast('删除成功')
  return true
}

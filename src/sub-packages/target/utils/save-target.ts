import { askToTheEnd } from '@/flows/ask'
import type { Ask } from '@/flows/load'
import { readIndicatorGroups } from '@/flows/target-indicators'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import type { TargetMember } from '@/store/records/targets'
import {
  entriesOf,
  isAccepted,
  openIndicators,
  plainValue,
  savedText,
  type TypedTotals,
} from './month-target'

let lastSave: Promise<unknown> = Promise.resolve()

/**
 * Saves what was typed for a person's month, over what the server holds by now: `read` brings his target, nothing
 * while he has none. Answers whether the server has taken it.
 */
export function saveTarget(...target: Parameters<typeof saveNow>): Promise<boolean> {
  // Each reads what the one before it has saved.
  const saving = lastSave.then(() => saveNow(...target))
  lastSave = saving.catch(() => {})
  return saving
}

async function saveNow(
  userId: number,
  targetTime: string,
  typed: TypedTotals,
  read: (ask: Ask) => Promise<TargetMember['data']>,
): Promise<boolean> {
  const [groups, saved] = await Promise.all([readIndicatorGroups(askToTheEnd), read(askToTheEnd)])
  const id = Number(saved?.id) || ''
  const list = entriesOf(openIndicators(groups), id ? saved?.list : [], typed).map(
    ({ id: rowId, field, target_total, obj_id = '', type }) => ({
      id: rowId,
      field,
      target_total: Number(target_total) ? plainValue(target_total) : (0 as const),
      obj_id,
      type,
    }),
  )
  if (!isAccepted(await dispatch('updateTarget', { userId, id, targetTime, list }))) return false
  showToast(savedText(id))
  return true
}

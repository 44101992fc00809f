/*
 * Turns the stages of a lead into rows of steps with a title, a reached count and the steps that
 * can be tapped. Both exported functions return the same Progress shape and find the reached step
 * by its index, where -1 for "none" yields the bare title and a count of 0. They keep no state,
 * but the notes depend on the current date.
 */
import type { ClueDetail } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import { ClueStatus, CONVERSION_STAGE } from '@/utils/clue-codes'
import { formatDate, readDate } from '@/utils/dates'

/** The last stage stands for the conversion, and is never sent as a stage. */
export const CONVERSION_STAGE_ID = 99999

export interface Step extends Named {
  /** When it was reached and by whom, line by line. */
  notes: string[]
  isTappable: boolean
}

/** How far a lead has come on a row of steps. */
export interface Progress {
  title: string
  steps: Step[]
  /** How many of them are reached. */
  reached: number
}

type Stage = NonNullable<ClueDetail['follow_stage_list']>[number]

const titled = (title: string, step?: Named) => (step ? `${title}：${step.name}` : title)

/**
 * A stage without a time has no notes at all, even if it names a creator. The year is shown only
 * when it differs from the current one.
 */
function notesOf({ created_at, creator = '' }: Stage, showsTime: boolean): string[] {
  if (!created_at) return []
  const isThisYear = readDate(created_at).getFullYear() === new Date().getFullYear()
  const day = formatDate(created_at, isThisYear ? 'MM.dd' : 'yyyy.MM.dd')
  return showsTime ? [day, formatDate(created_at, 'hh:mm'), creator] : [day, creator]
}

export function stageProgress(
  { status, follow_stage_list = [] }: Pick<ClueDetail, 'status' | 'follow_stage_list'>,
  showsTime: boolean,
): Progress {
  const stages: Stage[] = [
    ...follow_stage_list.filter(({ name }) => name !== CONVERSION_STAGE),
    { id: CONVERSION_STAGE_ID, name: CONVERSION_STAGE },
  ]
  // The index of the last stage with the field filled, or -1. Gaps before it do not matter: with
  // only the second of three filled it gives 1, so two steps count as reached.
  const lastWith = (field: 'creator' | 'created_at') => stages.map(stage => !!stage[field]).lastIndexOf(true)
  const steps = stages.map((stage, index) => ({
    id: stage.id,
    name: stage.name,
    notes: notesOf(stage, showsTime),
    isTappable: status === ClueStatus.followed && index > lastWith('created_at'),
  }))
  // A converted lead counts as complete whatever its records say, so the search for the last
  // creator is skipped.
  if (status === ClueStatus.converted) return { title: '跟进阶段', steps, reached: steps.length }
  const last = lastWith('creator')
  return { title: titled('跟进阶段', stages[last]), steps, reached: last + 1 }
}

export function decorationProgress(
  clue: Pick<ClueDetail, 'status' | 'decorate_cdt_id' | 'decorate_cdt_list'>,
): Progress {
  const isTappable = clue.status === ClueStatus.followed
  const steps = (clue.decorate_cdt_list ?? []).map(({ id, name }) => ({ id, name, notes: [], isTappable }))
  // With ids 71 and 72, a chosen 72 gives index 1 and two reached steps; an id that is not listed
  // gives -1 and none.
  const chosen = steps.findIndex(({ id }) => id === clue.decorate_cdt_id)
  return { title: titled('装修进度', steps[chosen]), steps, reached: chosen + 1 }
}

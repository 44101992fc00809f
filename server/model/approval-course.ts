import { RunStatus, SigningRule } from '../../src/utils/approval-codes'
import { AskAgain, isOpen, type CopyStep, type Decision, type Run, type SigningStep } from './approvals'

// How a run moves. It is waiting until somebody has agreed, then in progress; it has passed once it is beyond its
// last step, and one refusal ends it. These functions change the run that they are given and store nothing.

const isSigning = (step: Run['steps'][number]): step is SigningStep => step.type === 'signing'

const hasAgreed = ({ signers }: SigningStep, user_id: number) =>
  signers.some(signer => signer.user_id === user_id && signer.decision?.agreed)

function isAgreed({ rule, signers }: SigningStep): boolean {
  const agreed = signers.filter(({ decision }) => decision?.agreed).length
  return agreed === signers.length || (rule === SigningRule.anyOne && agreed > 0)
}

function signersInTurn(step: SigningStep) {
  const undecided = isAgreed(step) ? [] : step.signers.filter(({ decision }) => !decision)
  return step.rule === SigningRule.inTurn ? undecided.slice(0, 1) : undecided
}

/** The people whose decision the run waits for. */
export function awaitedIds(run: Run): number[] {
  const step = run.steps[run.position]
  return isOpen(run) && step && isSigning(step) ? signersInTurn(step).map(({ user_id }) => user_id) : []
}

export const hasDecided = (run: Run, user_id: number): boolean =>
  run.steps
    .filter(isSigning)
    .some(({ signers }) => signers.some(signer => signer.user_id === user_id && signer.decision))

/** The copies that have gone out: those of the steps that the run has left behind. */
export const sentCopies = (run: Run): CopyStep['recipients'] =>
  run.steps.slice(0, run.position).flatMap(step => (isSigning(step) ? [] : step.recipients))

/** Whether the person has applied, signs at any step, or has been sent a copy. */
export const takesPart = (run: Run, user_id: number): boolean =>
  run.applicant_id === user_id ||
  [...run.steps.filter(isSigning).flatMap(({ signers }) => signers), ...sentCopies(run)].some(
    person => person.user_id === user_id,
  )

/** Whether what he agreed to at an earlier step also holds for the present one. */
function isSpared(run: Run, user_id: number): boolean {
  if (run.ask_again === AskAgain.always) return false
  const earlier = run.steps.slice(0, run.position).filter(isSigning)
  const counted = run.ask_again === AskAgain.never ? earlier : earlier.slice(-1)
  return counted.some(step => hasAgreed(step, user_id))
}

export interface Moment {
  at: string
  /** Whether the person still works in the company. */
  isStaff: (user_id: number) => boolean
  /** The company's owner, who can't leave it. */
  owner_id: number
}

/**
 * Those who have left can't decide any more. A step that nobody is left to decide goes to the stand-in, or to the
 * owner when the stand-in has left too.
 */
function staffStep({ stand_in_id }: Run, step: SigningStep, { isStaff, owner_id }: Moment): void {
  step.signers = step.signers.filter(({ user_id, decision }) => decision || isStaff(user_id))
  if (!step.signers.length && !step.skippable && stand_in_id)
    step.signers = [{ user_id: isStaff(stand_in_id) ? stand_in_id : owner_id }]
}

/** Moves the run on until it needs somebody's decision or has passed. */
export function advance(run: Run, moment: Moment): void {
  for (; run.position < run.steps.length; run.position++) {
    const step = run.steps[run.position]!
    if (!isSigning(step)) continue
    staffStep(run, step, moment)
    const nextSpared = () => signersInTurn(step).find(({ user_id }) => isSpared(run, user_id))
    for (let signer = nextSpared(); signer; signer = nextSpared())
      signer.decision = { agreed: true, at: moment.at, opinion: '已审批过，自动同意', files: [] }
    if (!isAgreed(step)) return
  }
  end(run, RunStatus.passed, moment)
}

/** Takes the decision of one of those whom the run waits for. */
export function decide(run: Run, user_id: number, decision: Omit<Decision, 'at'>, moment: Moment): void {
  const step = run.steps[run.position] as SigningStep
  step.signers.find(signer => signer.user_id === user_id)!.decision = { ...decision, at: moment.at }
  if (!decision.agreed) return end(run, RunStatus.refused, moment)
  run.status = RunStatus.inProgress
  advance(run, moment)
}

export const revoke = (run: Run, moment: Moment): void => end(run, RunStatus.revoked, moment)

function end(run: Run, status: RunStatus, { at }: Moment): void {
  run.status = status
  run.ended_at = at
}

/** The opinion with which the run was refused. */
export const refusalOf = (run: Run): string =>
  run.steps
    .filter(isSigning)
    .flatMap(({ signers }) => signers)
    .find(({ decision }) => decision && !decision.agreed)?.decision?.opinion ?? ''

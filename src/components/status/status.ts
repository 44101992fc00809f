/** The colours of a tone: `hue` for marks, `ink` for words, `soft` for the ground under them. */
interface Tone {
  hue: string
  ink: string
  soft: string
}

const tone = (name: string): Tone => ({
  hue: `var(--c-${name})`,
  ink: `var(--c-${name}-ink)`,
  soft: `var(--c-${name}-soft)`,
})

const wait = tone('wait')
const good = tone('good')
const bad = tone('bad')
const off = tone('off')
const moving: Tone = { hue: 'var(--c-primary)', ink: 'var(--c-link)', soft: 'var(--c-primary-soft)' }

/** Which tone each status has; the words come from the server. */
const tones = {
  lead: { 1: wait, 2: wait, 3: good, 4: off },
  sweep: { 1: wait, 2: good, 3: off },
  contract: { 1: bad, 2: wait, 3: bad, 4: bad, 5: good, 6: good, 7: good, 8: bad },
  collection: { 1: wait, 2: bad, 3: bad, 4: good },
  approval: { 1: wait, 2: wait, 3: good, 4: bad, 5: off },
  template: { 1: good, 2: off },
  recharge: { 1: wait, 2: good, 3: bad },
  order: { 1: wait, 2: wait, 3: moving, 4: moving, 5: good, 6: off },
} satisfies Record<string, Record<number, Tone>>

export type StatusKind = keyof typeof tones

/** Nothing for a status that has no colour. */
export const statusTone = (kind: StatusKind, status: number | string | undefined): Tone | undefined =>
  (tones[kind] as Record<string, Tone>)[status ?? '']

/** The statuses of an approval run, for where the server sends no name with them. */
export const approvalStatuses = [
  { id: 1, name: '待审批' },
  { id: 2, name: '审批中' },
  { id: 3, name: '审批通过' },
  { id: 4, name: '不通过' },
  { id: 5, name: '已撤销' },
]

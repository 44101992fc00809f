import type { Contact } from '@/store/modules/my'
import { diffChars } from '@/utils/diff'

/** A text, and the colleagues who stand in it as "@name ". */
export interface MentionText {
  text: string
  people: Contact[]
}

/** The text after a change, and where the caret belongs in it. */
export interface MentionEdit extends MentionText {
  caret: number
  /** The user has typed an "@" right before the caret. */
  asksForPerson?: true
}

export const blankMentionText = (): MentionText => ({ text: '', people: [] })

/** The mentioned colleagues as the server takes them. */
export const approvalMentions = ({ people }: MentionText) =>
  people.map(({ id, name, picture }) => ({ to_user_id: id, to_user_name: name, to_user_head_path: picture }))

function withoutFirst(people: Contact[], name: string): Contact[] {
  const place = people.findIndex(person => person.name === name)
  return people.filter((_, index) => index !== place)
}

/** The last part that differs, and its place in the former text. */
function lastChange(before: string, after: string, caret: number) {
  // Of two equal characters side by side, only the caret tells which one was typed or deleted.
  const untouched = before.endsWith(after.slice(caret)) ? after.length - caret : 0
  const cut = (text: string) => text.slice(0, text.length - untouched)
  const { type, value, diff } = diffChars(cut(before), cut(after))
  const ahead = diff.slice(
    0,
    diff.findLastIndex(part => part.added || part.removed),
  )
  return { type, value, place: ahead.reduce((sum, part) => sum + (part.added ? 0 : part.value.length), 0) }
}

/** A mention goes as a whole with its "@" or with the blank behind it. */
function withoutMentionAt({ text, people }: MentionText, place: number): MentionEdit | undefined {
  const head = text.slice(0, place)
  const tail = text.slice(place + 1)
  const isAtSign = text[place] === '@'
  const person = people.find(({ name }) =>
    isAtSign ? `${tail} `.startsWith(`${name} `) : head.endsWith(`@${name}`),
  )
  if (!person) return undefined
  const { name } = person
  const [kept, rest] = isAtSign
    ? [head, tail.slice(name.length).trimStart()]
    : [head.slice(0, -name.length - 1), tail]
  return { text: kept + rest, people: withoutFirst(people, name), caret: kept.length }
}

const literally = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** Keeps the people who still stand in the text, in its order, and deletes what is left of a broken name. */
function withWholeMentions({ text, people, caret }: MentionEdit): MentionEdit {
  // Names come first, since they may hold a blank.
  const words = [...people.map(({ name }) => literally(name)), '\\S+']
  const standing: Contact[] = []
  let unplaced = people
  let deletedBeforeCaret = 0
  const rest = text.replace(
    new RegExp(`@(${words.join('|')})\\s`, 'g'),
    (run, word: string, place: number) => {
      if (!people.some(({ name }) => name === word)) {
        // Other words behind an "@", as in a mail address, are the user's own.
        const isLeftOver = people.some(({ name }) => [...word].every(sign => name.includes(sign)))
        if (!isLeftOver) return run
        deletedBeforeCaret += Math.min(run.length, Math.max(0, caret - place))
        return ''
      }
      const person = unplaced.find(({ name }) => name === word)
      if (person) standing.push(person)
      unplaced = withoutFirst(unplaced, word)
      return run
    },
  )
  return { text: rest, people: standing, caret: caret - deletedBeforeCaret }
}

/** What becomes of a text and its mentions when the user has changed it to `text`. */
export function afterEdit(before: MentionText, text: string, caret = text.length): MentionEdit {
  const typed: MentionEdit = { text, people: before.people, caret }
  const { type, value, place } = lastChange(before.text, text, caret)
  if (type === 'added')
    return value === '@' && text[caret - 1] === '@' ? { ...typed, asksForPerson: true } : typed
  if (value === '@' || value === ' ') return withoutMentionAt(before, place) ?? typed
  return withWholeMentions(typed)
}

/** Makes a mention of the "@" before the caret. When that was typed inside another mention, it takes its place. */
export function withMention({ text, people, caret }: MentionEdit, person: Contact): MentionEdit {
  let head = text.slice(0, caret - 1)
  let tail = text.slice(caret)
  let others = people
  const start = /@(\S*)$/.exec(head)
  if (start) {
    const end = /^(\S*)\s*/.exec(tail)!
    others = withoutFirst(people, `${start[1]}${end[1]}`)
    head = head.slice(0, start.index)
    tail = tail.slice(end[0].length)
  }
  head += `@${person.name} `
  return { text: head + tail, people: [...others, person], caret: head.length }
}

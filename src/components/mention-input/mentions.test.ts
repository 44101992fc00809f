/*
 * Checks how mentions follow the edits of a text, with plain strings and no input field. Each row
 * gives the state before, the text as typed with its caret, and the expected text, caret and
 * people. `afterEdit` works out what an edit did to the mentions, and `withMention` then puts a
 * picked colleague into its result.
 */
import { expect, test } from 'vitest'
import { afterEdit, withMention, type MentionEdit } from './mentions'

// In these tables "|" stands for the caret.
const staff = { 1: '王一', 2: '李二', 3: '王一', 4: 'Li (Er)' }
type Id = keyof typeof staff
const person = (id: Id) => ({ id, name: staff[id] })
const split = (marked: string) => [marked.replace('|', ''), marked.indexOf('|')] as const
const shown = ({ text, caret, people }: MentionEdit) => [
  `${text.slice(0, caret)}|${text.slice(caret)}`,
  people.map(({ id }) => id),
]

test.each<[string, string, Id[], string, string, Id[]]>([
  ['typing inside a mention keeps it', '@王一 ', [1], '@王x|一 ', '@王x|一 ', [1]],
  ['its "@" takes a mention along', '请@王一  看', [1], '请|王一  看', '请|看', []],
  ['its blank takes a mention along', '@李二 @王一 看', [2, 1], '@李二 @王一|看', '@李二 |看', [2]],
  ['a second blank goes alone', '@王一  看', [1], '@王一 |看', '@王一 |看', [1]],
  ['another "@" goes alone', 'a@b @王一 ', [1], 'a|b @王一 ', 'a|b @王一 ', [1]],
  ['an "@" right before a mention goes alone', '@@王一 ', [1], '|@王一 ', '|@王一 ', [1]],
  ['the blank of another word goes alone', '@某人 好', [1], '@某人|好', '@某人|好', [1]],
  ['a broken name goes alone', '@某人 @王一 @李二 ', [1, 2], '@某人 @王| @李二 ', '@某人 |@李二 ', [2]],
  [
    'a mail address is no mention',
    '发到a@b.cn 吧 @王一 好',
    [1],
    '发到a@b.cn 吧 @王一 |',
    '发到a@b.cn 吧 @王一 |',
    [1],
  ],
  [
    'people follow the order of the text',
    '@李二 @王一 好的',
    [1, 2],
    '@李二 @王一 好|',
    '@李二 @王一 好|',
    [2, 1],
  ],
  ['namesakes both stay', '@王一 @王一 好', [1, 3], '@王一 @王一 |', '@王一 @王一 |', [1, 3]],
  ['one of two mentions of a person stays', '@王一 @王一 ', [1, 1], '@王一 @王一|', '@王一 |', [1]],
  ['clearing the text leaves nobody', '@王一 好', [1], '|', '|', []],
  ['a name may hold any characters', '@Li (Er) 好的', [4], '@Li (Er) 好|', '@Li (Er) 好|', [4]],
  ['markup is text like any other', '%##% &nbsp; 好', [], '%##% &nbsp;|好', '%##% &nbsp;|好', []],
  ['an emoji before a mention shifts nothing', '👍@王一 好', [1], '👍@王一|好', '👍|好', []],
])('%s', (_, text, ids, typed, result, remaining) => {
  expect(shown(afterEdit({ text, people: ids.map(person) }, ...split(typed)))).toEqual([result, remaining])
})

test('a pasted address asks for nobody', () => {
  // The "@" came in with other text, so it must not open the choice of a colleague.
  expect(afterEdit({ text: '', people: [] }, 'a@b.cn').asksForPerson).toBeUndefined()
})

// The typed "@" gives way to the full mention, and a mention around it is replaced whole. In the
// second row the new person comes last, though he stands first in the text.
test.each<[string, string, Id[], string, Id, string, Id[]]>([
  ['in the middle of the text', '请看', [], '请@|看', 1, '请@王一 |看', [1]],
  ['right before another mention', '@王一 ', [1], '@|@王一 ', 2, '@李二 |@王一 ', [1, 2]],
  ['inside another mention', '请@王一 看', [1], '请@王@|一 看', 2, '请@李二 |看', [2]],
  ['inside the mention of a namesake', '@王一 ', [1], '@王@|一 ', 3, '@王一 |', [3]],
  ['after an "@" for which nobody was picked', '请@', [], '请@@|', 1, '请@王一 |', [1]],
])('a colleague is picked %s', (_, text, ids, typed, picked, result, mentioned) => {
  const edit = afterEdit({ text, people: ids.map(person) }, ...split(typed))
  expect(edit.asksForPerson).toBe(true)
  expect(shown(withMention(edit, person(picked)))).toEqual([result, mentioned])
})

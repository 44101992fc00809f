/*
 * Checks which stored descriptions yield HTML to show, and that blank paragraphs, a wrong type and
 * unreadable JSON come out as the empty text.
 */
import { expect, test } from 'vitest'
import { storedHtml } from './rich-content'

test.each([
  ['{"html":"<p>耐磨</p>","text":"耐磨\\n"}', '<p>耐磨</p>'],
  ['{"html":"<p><img src=\\"a.png\\"></p>","text":"\\n"}', '<p><img src="a.png"></p>'],
  ['{"html":"<p><br></p>"}', ''],
  ['{"html":"<p></p><p></p>"}', ''],
  ['{"html":7}', ''],
  ['{}', ''],
  ['""', ''],
  ['null', ''],
  ['<p>no JSON</p>', ''],
  [undefined, ''],
])('the stored description %s shows "%s"', (stored, html) => expect(storedHtml(stored)).toBe(html))

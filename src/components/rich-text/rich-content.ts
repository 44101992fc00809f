import type { RichContent } from '@/store/records/products'
import { parseJson } from '@/utils/parse'

/** The description that a product stores as JSON in `content`; the empty text when it has none or it can't be read. */
export function parseRichContent(stored: string | undefined): RichContent {
  const content = parseJson<RichContent | null>(stored, '')
  return content && typeof content.html === 'string' ? content : ''
}

/** Editors leave an empty paragraph behind, which is no description. */
export function richHtml(content: RichContent): string {
  const html = (content && content.html) || ''
  return /^(<p>(<br>)?<\/p>)*$/.test(html) ? '' : html
}

/** The HTML of a product's stored description, empty when it has none. */
export const storedHtml = (stored: string | undefined): string => richHtml(parseRichContent(stored))

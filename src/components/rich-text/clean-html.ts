import DOMPurify from 'dompurify'

const ALLOWED_TAGS = `p div span br hr h1 h2 h3 h4 h5 h6 b strong i em u s sub sup blockquote ul ol li img
  table thead tbody tr th td`.split(/\s+/)
const ALLOWED_ATTR = ['src', 'alt', 'style', 'colspan', 'rowspan']
/** Nothing that could lay a text over the app's own controls, or make it wider than the screen. */
const ALLOWED_STYLES = ['color', 'background-color', 'text-align', 'font-weight', 'font-style']

const purifier = DOMPurify()

purifier.addHook('afterSanitizeAttributes', element => {
  if (!element.hasAttribute('style')) return
  const { style } = element as HTMLElement
  const kept = ALLOWED_STYLES.map(name => [name, style.getPropertyValue(name)] as const)
  element.removeAttribute('style')
  for (const [name, value] of kept) if (value) style.setProperty(name, value)
})

/** What may be shown of HTML that somebody else has written. Links stay as plain text; pictures lose their sizes. */
export const cleanHtml = (html: string): string =>
  purifier.sanitize(html, { ALLOWED_TAGS, ALLOWED_ATTR, ALLOW_DATA_ATTR: false, ALLOW_ARIA_ATTR: false })

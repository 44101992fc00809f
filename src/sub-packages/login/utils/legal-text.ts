import { settings } from '@/settings'

interface Block {
  tag: 'h2' | 'h3' | 'h4' | 'p'
  parts: { words: string; isBold: boolean }[]
}

const values: Record<string, string> = {
  ...settings.operator,
  product: settings.productTitle,
  companyTitle: settings.companyWord,
  website: settings.webDomain,
}

/**
 * Reads a legal text: blank lines part its paragraphs, # to ### lead a heading, **bold** is what binds the user, and
 * {names} stand for what the build says. The number of a clause (2.1) is bold by itself.
 */
export function legalText(source: string): Block[] {
  return source
    .trim()
    .replace(/\{(\w+)\}/g, (_, name: string) => values[name]!)
    .split(/\n{2,}/)
    .map(block => {
      const [, marks, text] = /^(#*) ?(.*)$/s.exec(block)!
      const marked = text!.replace(/^\d+\.\d+/, '**$&**')
      return {
        tag: (['p', 'h2', 'h3', 'h4'] as const)[marks!.length]!,
        parts: marked
          .split('**')
          .map((words, index) => ({ words, isBold: index % 2 === 1 }))
          .filter(({ words }) => words),
      }
    })
}

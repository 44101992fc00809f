import type { Plugin } from 'vite'
import { entryOf, piecesOf } from './first-screen.ts'

/**
 * Puts the styles of each piece into its script. That halves the requests of a page, and a page can't arrive
 * without them. The styles of the entry stay a file, which the HTML names.
 */
export const stylesInScripts = (): Plugin => ({
  name: 'styles-in-scripts',
  apply: 'build',
  enforce: 'post',
  generateBundle(_, bundle) {
    const pieces = piecesOf(bundle)
    const entry = entryOf(pieces)
    const sheets = pieces.flatMap(piece => [...(piece.viteMetadata?.importedCss ?? [])])
    for (const piece of pieces.filter(piece => !entry.includes(piece))) {
      for (const name of piece.viteMetadata?.importedCss ?? []) {
        const sheet = bundle[name]
        const isShared = sheets.indexOf(name) !== sheets.lastIndexOf(name)
        if (sheet?.type !== 'asset' || isShared) continue
        const css = JSON.stringify(Buffer.from(sheet.source).toString())
        piece.code += `\n;document.head.appendChild(document.createElement("style")).textContent=${css};`
        piece.viteMetadata?.importedCss.delete(name)
        delete bundle[name]
      }
    }
  },
})

// The oldest phones that the README names have Chromium 92 or iOS 15.4. The build translates newer syntax for them,
// and the types refuse newer methods. This refuses what neither sees.
import type { Plugin } from 'vite'
import { piecesOf } from './first-screen.ts'

/** Calls of the phone, and expressions that look back. */
const newCall =
  /\b(structuredClone|URL\.canParse|AbortSignal\.any|Promise\.withResolvers)\(|\.(checkVisibility|showPopover)\(|\(\?<[=!]/

/** Turned and moved things for which `transform` is older, and heights such as 100dvh without an older one before. */
const newStyle =
  /[{;/]\s*((rotate|scale|translate):.*|([\w-]+):[^;{}]*\d[dls]v[hw](?<![{;/]\s*\3:[^;{}]*;\s*\3:[^;{}]*))/

export const oldestPhones = (): Plugin => ({
  name: 'oldest-phones',
  apply: 'build',
  enforce: 'pre',
  transform: {
    filter: { id: /\.css$/ },
    handler(css) {
      const found = newStyle.exec(css)
      if (found) this.error(`The oldest phones don't know "${found[1]}".`)
    },
  },
  generateBundle(_, bundle) {
    for (const { fileName, code } of piecesOf(bundle)) {
      const found = newCall.exec(code)
      if (found) this.error(`The oldest phones don't know "${found[0]}" in ${fileName}.`)
    }
  },
})

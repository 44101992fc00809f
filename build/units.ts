// A unit is what is fetched together: the workbench; the sign-in page; each everyday page, which is a tab or one that
// reads ahead; the other pages of a folder.
import { readFileSync } from 'node:fs'
import path from 'node:path'

export const HOME = 'home'
export const SIGN_IN = 'sign-in'

const pageFile = /\/src(\/(?:pages|sub-packages\/[\w-]+\/pages?)\/(?:(?!components\/)[\w-]+\/)*[\w-]+)\.vue$/

/** The path by which a page is opened; nothing for a file that is no page. */
export const pathOfPage = (file: string): string | undefined => pageFile.exec(file)?.[1]

export const isEveryday = (file: string): boolean =>
  /\/src\/pages\/index\/(news|my)\.vue$/.test(file) || readFileSync(file, 'utf8').includes('readAhead:')

const firstScreens: Record<string, string | undefined> = {
  '/pages/index/workbench': HOME,
  '/sub-packages/login/pages/login': SIGN_IN,
}

/** Whether a page is a unit by itself. */
export const standsAlone = (file: string): boolean => pathOfPage(file)! in firstScreens || isEveryday(file)

/** The name of a page's unit, such as "clues.clues.clues-detail" or, for the rest of that folder, "clues.clues". */
export function unitOf(file: string): string {
  const page = pathOfPage(file)!
  const parts = (standsAlone(file) ? page : path.posix.dirname(page)).split('/')
  return firstScreens[page] ?? parts.filter(part => !/^(sub-packages|pages?|)$/.test(part)).join('.')
}

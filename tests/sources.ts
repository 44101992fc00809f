import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'

/** The code files under these folders, without the tests; paths count from the project's root. */
export const codeFilesIn = (...folders: string[]): string[] =>
  folders.flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter(file => /(?<!\.test)\.(ts|vue)$/.test(file))
      .map(file => `${folder}/${file.replaceAll(path.sep, '/')}`),
  )

/** What the first group of a pattern finds in these files, outside the lines of comments. */
export const findIn = (files: string[], pattern: RegExp): { file: string; text: string }[] =>
  files.flatMap(file => {
    const code = readFileSync(file, 'utf8').replace(/^\s*(\/\/|\/?\*).*/gm, '')
    return [...code.matchAll(pattern)].map(([, text]) => ({ file, text: text! }))
  })

import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import ts from 'typescript'
import tseslint from 'typescript-eslint'

const { parser } = tseslint

/** The compiler knows the script of a page or component by the name of a file that doesn't exist. */
const scriptName = file => `${path.resolve(file).replaceAll('\\', '/')}.ts`

/** What the compiler has read, by name. */
const sources = new Map()
const takeScript = (name, code) =>
  sources.set(name, ts.createSourceFile(name, code, ts.ScriptTarget.ES2022, true))

function readScripts() {
  for (const name of readdirSync('src', { recursive: true })) {
    if (!name.endsWith('.vue')) continue
    const file = path.join('src', name)
    takeScript(scriptName(file), /<script[^>]*>(.*?)<\/script>/s.exec(readFileSync(file, 'utf8'))?.[1] ?? '')
  }
}

function compile(earlier) {
  const { config } = ts.readConfigFile('tsconfig.json', ts.sys.readFile)
  const { options } = ts.convertCompilerOptionsFromJson(config.compilerOptions, path.resolve())
  const host = ts.createCompilerHost(options, true)
  const { fileExists, getSourceFile } = host
  host.fileExists = name => sources.has(name) || fileExists(name)
  host.getSourceFile = (name, ...rest) => {
    if (!sources.has(name)) sources.set(name, getSourceFile(name, ...rest))
    return sources.get(name)
  }
  const scripts = [...sources.keys()].filter(name => name.endsWith('.vue.ts'))
  return ts.createProgram([path.resolve('src/env.d.ts'), ...scripts], options, host, earlier)
}

let program

/**
 * Parses the scripts of pages and components with their types, for the linter. They share one program: its own way is a
 * new one for each of them, which takes twice as long.
 */
export const typedScripts = {
  meta: { name: 'typed-scripts', version: '1' },
  parseForESLint(code, { project, ...options }) {
    // The expressions of templates come without a project.
    if (!project) return parser.parseForESLint(code, options)
    if (!program) readScripts()
    const filePath = scriptName(options.filePath)
    const isAsRead = sources.get(filePath)?.text === code
    if (!isAsRead) takeScript(filePath, code)
    if (!program || !isAsRead) program = compile(program)
    return parser.parseForESLint(code, { ...options, filePath, programs: [program] })
  },
}

/*
 * Sets up linting for the app, with a rule of its own that keeps the layers of `src/` apart. The
 * rule turns each import into a layer and area, and looks the pair up in the table of what the
 * importing layer may use. Scripts in `.vue` files go through the shared typed parser, so that
 * rules which need types work there too.
 */
import path from 'node:path'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'
import { typedScripts } from './build/typed-scripts.mjs'

/** What each layer of src/ may import from; two areas share nothing directly. */
const layers = {
  platform: [],
  utils: ['platform', 'store'],
  store: ['platform', 'utils'],
  flows: ['platform', 'utils', 'store'],
  components: ['platform', 'utils', 'store', 'flows'],
  pages: ['platform', 'utils', 'store', 'flows', 'components'],
  'sub-packages': ['platform', 'utils', 'store', 'flows', 'components'],
}

const directions = {
  create(context) {
    const source = path.resolve('src')
    const place = file => path.relative(source, file).split(path.sep)
    // `src/pages/index/my.vue` gives "pages" and "index". A file right under `src/`, or outside
    // it, has no layer in the table and may import anything.
    const [layer, area] = place(context.filename)
    if (!layers[layer]) return {}
    const check = node => {
      const name = node.source?.value
      if (typeof name !== 'string' || !/^[.@]\/|^\.\./.test(name)) return
      const target = name.startsWith('@/')
        ? path.join(source, name.slice(2))
        : path.resolve(path.dirname(context.filename), name)
      const [toLayer, toArea] = place(target)
      // From `sub-packages/clues`, a file in `sub-packages/login` has the same layer but another
      // area, so it isn't its own and is reported as "sub-packages/login".
      const ownArea = toLayer === layer && (layer !== 'sub-packages' || toArea === area)
      if (layers[toLayer] && !ownArea && !layers[layer].includes(toLayer))
        context.report({
          node,
          message: `${layer} may not use ${toLayer}${toLayer === layer ? '/' + toArea : ''}`,
        })
      // Files outside the layers, such as `src/settings.ts`, pass the check above; for platform
      // they are refused here.
      if (layer === 'platform' && !layers[toLayer])
        context.report({ node, message: 'platform may use nothing of the app' })
    }
    return { ImportDeclaration: check, ImportExpression: check, ExportNamedDeclaration: check }
  },
}

export default tseslint.config(
  { ignores: ['dist/', '.cache/', '.data/', 'test-results/', 'playwright-report/'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.ts'],
    languageOptions: { parserOptions: { project: ['tsconfig.json', 'tsconfig.node.json'] } },
  },
  {
    files: ['**/*.vue'],
    languageOptions: { parser: vueParser, parserOptions: { parser: typedScripts, project: true } },
  },
  { files: ['**/*.{ts,vue}'], rules: { '@typescript-eslint/no-floating-promises': 'error' } },
  {
    plugins: { app: { rules: { directions } } },
    rules: {
      'app/directions': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/no-ref-as-operand': 'error',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
    },
  },
)

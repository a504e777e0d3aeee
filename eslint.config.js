/*
 * Sets the lint rules for the repository, above all which folder may import from which. `without`
 * turns each layer below the top one into an entry that closes the layers above it; `server` gets
 * such an entry with the folders that need a browser. A later entry that sets a rule for a file
 * replaces the options that an earlier one gave it, so both the order of the entries and the
 * options repeated in them matter.
 */
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'
import { circleRule } from './scripts/circle-rule.mjs'
import { formatRule } from './scripts/format-rule.mjs'
import { leftPageRule } from './scripts/left-page-rule.mjs'

const MAP = 'see docs/architecture.md'
const TESTS = ['**/*.test.ts', '**/test-*.ts', 'src/**/fixture.ts']

/** The layers of `src/`, lowest first. A folder imports from itself and from those before it; types may come from anywhere. */
const layers = ['host', 'base', 'api', 'stores', 'messages', 'messaging', 'core', 'components', 'features', 'pages']
/** What needs a browser: closed to `server/`, which shares the rest. */
const inBrowser = ['host', 'stores', 'core', 'components', 'features', 'pages']

/**
 * Catches `{ a, ...{ b } }`, but not `...(c ? { b } : {})`, where the object is no direct child of
 * the spread.
 */
const FORMS = [
  {
    selector: 'ObjectExpression > SpreadElement > ObjectExpression',
    message: 'What is spread here may stand in the record itself.',
  },
]
/** Whole minutes in milliseconds; `host` lies below the constants. */
const TIMES = {
  selector: 'Literal[raw=/^(60|120|180|300|600|900|1_?800|3_?600|86_?400)_?000$/]',
  message: 'Times say their unit: MINUTE, HOUR and DAY are in base/durations.ts.',
}

/**
 * Two rules do the work: one for import statements, which lets types through, and a selector for
 * `import()` with a literal path. With `src/api` as the folder and `stores` closed, both
 * `@/stores/user` and `../stores/user` are barred. `FORMS` is repeated because this entry replaces
 * the options of the general `no-restricted-syntax`.
 */
const without = (folder, closed) => ({
  files: [`${folder}/**/*.{ts,vue}`],
  ignores: TESTS,
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: closed.map(name => ({
          group: [`@/${name}`, `@/${name}/**`, `**/../${name}/**`, `**/src/${name}/**`],
          allowTypeImports: true,
          message: `${folder} does without ${name}: ${MAP}.`,
        })),
      },
    ],
    'no-restricted-syntax': [
      'error',
      ...FORMS,
      ...(folder === 'src/host' ? [] : [TIMES]),
      ...closed.map(name => ({
        selector: `ImportExpression[source.value=/^(@|.*[.][.]|.*src).${name}./]`,
        message: `${folder} does without ${name}: ${MAP}.`,
      })),
    ],
  },
})

/**
 * Only the globals themselves are meant: a local variable or parameter named `history` or `screen`
 * passes.
 */
const browserGlobals = [
  ...['window', 'self', 'document', 'navigator', 'location', 'history', 'screen', 'visualViewport'],
  ...['localStorage', 'sessionStorage', 'indexedDB', 'caches', 'fetch', 'XMLHttpRequest', 'WebSocket', 'Worker'],
  ...['matchMedia', 'getComputedStyle', 'addEventListener', 'removeEventListener', 'devicePixelRatio'],
  ...['innerWidth', 'innerHeight', 'ResizeObserver', 'IntersectionObserver', 'MutationObserver'],
  ...['alert', 'confirm', 'prompt', 'Audio', 'Image', 'Notification', 'FileReader', 'DOMParser'],
]

export default tseslint.config(
  { ignores: ['dist', 'dist-*', 'node_modules', 'public', 'src/styles/generated'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parser: vueParser, parserOptions: { parser: tseslint.parser, sourceType: 'module' } },
  },
  {
    plugins: { app: { rules: { format: formatRule, 'left-page': leftPageRule, circle: circleRule } } },
    rules: {
      'app/format': 'error',
      'vue/multi-word-component-names': 'off',
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'no-undef': 'off',
      'no-restricted-syntax': ['error', ...FORMS],
    },
  },
  { files: ['{src,server}/**/*.{ts,vue}'], ignores: TESTS, rules: { 'app/circle': 'error' } },
  { files: ['src/{components,features,pages}/**/*.{ts,vue}'], ignores: TESTS, rules: { 'app/left-page': 'error' } },
  {
    files: ['src/{features,pages}/**/*.vue'],
    ignores: ['src/pages/test/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: ['**/load-failed.vue'],
              message: 'useRecord and record-view read and show what a page is about: see src/components/README.md.',
            },
          ],
        },
      ],
    },
  },
  ...layers.slice(0, -1).map((layer, index) => without(`src/${layer}`, layers.slice(index + 1))),
  // How a message kind is sent stands in the folder of the kind, but above `messaging`.
  { ...without('src/messaging', layers.slice(layers.indexOf('core'))), files: ['src/messages/kinds/*/send.ts'] },
  without('server', inBrowser),
  {
    files: ['server/**/*.ts'],
    ignores: ['server/*/*handlers.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: '../handler',
              importNames: ['answer'],
              message: 'Only files named "…handlers.ts" are asked for answers.',
            },
          ],
        },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,vue}', 'server/**/*.ts'],
    ignores: ['src/host/**', ...TESTS],
    rules: {
      'no-restricted-globals': [
        'error',
        ...browserGlobals.map(name => ({ name, message: `Only src/host touches the browser: ${MAP}.` })),
      ],
    },
  },
)

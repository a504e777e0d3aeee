import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'

/** The layers of `src/`, lowest first. A folder imports from itself and from those before it; types may come from anywhere. */
const layers = ['host', 'base', 'api', 'stores', 'messages', 'messaging', 'core', 'components', 'pages']

const layerRules = layers.map((layer, index) => ({
  files: [`src/${layer}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        patterns: layers.slice(index + 1).map(higher => ({
          group: [`@/${higher}`, `@/${higher}/**`, `**/../${higher}/**`],
          allowTypeImports: true,
          message: `${layer} lies below ${higher}: see docs/architecture.md.`,
        })),
      },
    ],
  },
}))

const browserGlobals = [
  'window',
  'document',
  'navigator',
  'localStorage',
  'sessionStorage',
  'location',
  'history',
  'fetch',
]

export default tseslint.config(
  { ignores: ['dist', 'dist-server', 'node_modules', 'public', 'src/styles/generated'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parser: vueParser, parserOptions: { parser: tseslint.parser, sourceType: 'module' } },
  },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'no-undef': 'off',
    },
  },
  ...layerRules,
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/host/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...browserGlobals.map(name => ({
          name,
          message: 'Only src/host touches the browser: see docs/architecture.md.',
        })),
      ],
    },
  },
)

import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { stageOf } from './src/base/stages.ts'
import { controlStyles, themedControls } from './vite/control-styles.ts'
import { lateScripts } from './vite/late-scripts.ts'
import { localServices } from './vite/local-services.ts'
import { newlyNamedClasses, sharedStyles } from './vite/named-classes.ts'
import { rpxCss, rpxTemplate } from './vite/rpx.ts'
import { sourceMaps } from './vite/source-maps.ts'
import { splashFirst } from './vite/splash-first.ts'
import { styleTables } from './vite/style-tables.ts'

const source = (path: string) => fileURLToPath(new URL(`./src/${path}`, import.meta.url))

/** The parts of a subject travel together, so that a page loads those of its own subjects and no others. */
const subjectOf = (path: string) => path.match(/\/src\/features\/([^/]+)\//)?.[1] ?? 'parts'

/**
 * On a slow network dozens of small files cost a round trip each. So each of these brings all that its module imports and
 * no earlier one has; what the other pages share makes one more.
 */
const bundles = [
  { name: 'first', test: /src\/main\.ts$/, priority: 6 },
  {
    name: 'dialogs',
    test: /src\/(host\/question-controls|components\/page-shell\/(on-demand|c-dlg-info|choose-actions))\.(ts|vue)$/,
    priority: 4,
  },
  { name: 'login', test: /src\/pages\/common\/login\.vue$/, priority: 3 },
  { name: 'operations', test: /src\/api\/all\.ts$/, priority: 2.5 },
  { name: 'home', test: /src\/pages\/chat\/chat-home\.vue$/, priority: 2 },
  { name: 'overlays', test: /src\/(components|features)\/[^/]+\/overlays\.ts$/, priority: 1.5 },
  { name: 'chat', test: /src\/pages\/chat\/chat-c2c\.vue$/, priority: 1 },
  { name: subjectOf, test: /\/src\//, minShareCount: 2, priority: 0 },
]

/** What other files import: the document tells where they are, so that a change in them leaves the names of the others. */
const sharedFiles = [
  ...bundles.flatMap(({ name }) => (typeof name === 'string' ? name : [])),
  ...['parts', 'rolldown-runtime', 'page-table', 'all'],
  ...readdirSync(source('features')),
]

/** Whoever deploys has no use for them. */
const checks = { bundlerTimings: false, ineffectiveDynamicImport: false }

export default defineConfig(({ isSsrBuild, mode }) => ({
  base: './',
  // Pages are told apart behind the "#": every other address is a file, and a missing one says so.
  appType: 'mpa',
  plugins: [
    vue({
      features: { optionsAPI: false, componentIdGenerator: 'filepath' },
      template: { compilerOptions: { nodeTransforms: [rpxTemplate] }, transformAssetUrls: false },
    }),
    controlStyles(),
    !isSsrBuild && lateScripts(sharedFiles),
    localServices(),
    newlyNamedClasses(),
    !isSsrBuild && sourceMaps(),
    splashFirst(),
    { name: 'known-stage', configResolved: ({ env }) => void stageOf(env.VITE_ENV) },
  ],
  server: { port: Number(loadEnv(mode, '.', 'PORT').PORT || 5180) },
  resolve: { alias: { '@': source('') } },
  css: { postcss: { plugins: [styleTables, themedControls, rpxCss, sharedStyles] } },
  worker: { format: 'es', rolldownOptions: { checks } },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  build: {
    // The oldest phones: what they lack beside syntax is in `src/host/older-phones.ts`.
    target: ['ios16.4', 'chrome109'],
    chunkSizeWarningLimit: 900,
    copyPublicDir: !isSsrBuild,
    sourcemap: isSsrBuild || 'hidden',
    rolldownOptions: {
      checks,
      output: isSsrBuild ? {} : { codeSplitting: { groups: bundles } },
    },
  },
  test: {
    // Patient, so that a busy machine fails nothing that only takes its time.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    expect: { poll: { timeout: 60_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          environment: 'happy-dom',
          include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'vite/**/*.test.ts', 'scripts/**/*.test.ts'],
          // All operations at once: a test has no start-up in which the others could come.
          alias: [{ find: /^@\/api$/, replacement: source('api/all.ts') }],
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          environment: 'node',
          include: ['tests/**/*.test.ts'],
          exclude: ['tests/faults/endure-*.test.ts'],
          globalSetup: ['tests/start-services.ts'],
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
      {
        extends: true,
        test: {
          name: 'endure',
          environment: 'node',
          include: ['tests/faults/*.test.ts'],
          globalSetup: ['tests/start-services.ts'],
          testTimeout: 3_600_000,
          maxWorkers: 4,
          sequence: { groupOrder: 3 },
        },
      },
      {
        extends: true,
        test: {
          name: 'bench',
          environment: 'node',
          include: ['bench/**/*.bench.test.ts'],
          testTimeout: 300_000,
          fileParallelism: false,
          sequence: { groupOrder: 2 },
        },
      },
    ],
  },
}))

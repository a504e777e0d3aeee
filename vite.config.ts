import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { controlStyles, themedControls } from './vite/control-styles.ts'
import { localServices } from './vite/local-services.ts'
import { preloadStart } from './vite/preload-start.ts'
import { rpxCss, rpxTemplate } from './vite/rpx.ts'
import { styleTables } from './vite/style-tables.ts'

export default defineConfig(({ isSsrBuild }) => ({
  base: './',
  plugins: [
    vue({ template: { compilerOptions: { nodeTransforms: [rpxTemplate] }, transformAssetUrls: false } }),
    controlStyles(),
    localServices(),
    preloadStart(['src/core/app.ts', 'src/pages/common/index.vue']),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [styleTables, themedControls, rpxCss] } },
  worker: { format: 'es' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 900,
    copyPublicDir: !isSsrBuild,
    sourcemap: isSsrBuild,
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          environment: 'happy-dom',
          include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'vite/**/*.test.ts'],
          setupFiles: ['tests/setup-unit.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          environment: 'node',
          include: ['tests/**/*.test.ts'],
          globalSetup: ['tests/start-services.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // Patient, so that a busy machine fails nothing that only takes its time.
          expect: { poll: { timeout: 10_000 } },
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
      {
        extends: true,
        test: {
          name: 'bench',
          environment: 'node',
          include: ['bench/**/*.bench.test.ts'],
          testTimeout: 300_000,
          hookTimeout: 60_000,
          fileParallelism: false,
          sequence: { groupOrder: 2 },
        },
      },
    ],
  },
}))

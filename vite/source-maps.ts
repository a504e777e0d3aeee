import { mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Keeps the maps of the built scripts in a folder beside theirs, `dist-maps`, so that nobody serves them. */
export function sourceMaps(): Plugin {
  return {
    name: 'source-maps',
    apply: 'build',
    writeBundle({ dir = '', sourcemap }) {
      if (!sourcemap) return
      const folder = `${dir}-maps`
      rmSync(folder, { recursive: true, force: true })
      mkdirSync(folder)
      const assets = join(dir, 'assets')
      for (const name of readdirSync(assets)) {
        if (name.endsWith('.map')) renameSync(join(assets, name), join(folder, name))
      }
    },
  }
}

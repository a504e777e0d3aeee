import { mkdirSync, renameSync, rmSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { Plugin } from 'vite'

/** Keeps the maps of the built scripts in a folder beside theirs, `dist-maps`, so that nobody serves them. */
export function sourceMaps(): Plugin {
  return {
    name: 'source-maps',
    apply: 'build',
    writeBundle({ dir = '', sourcemap }, written) {
      if (!sourcemap) return
      const folder = `${dir}-maps`
      rmSync(folder, { recursive: true, force: true })
      mkdirSync(folder)
      for (const name of Object.keys(written)) {
        if (name.endsWith('.map')) renameSync(join(dir, name), join(folder, basename(name)))
      }
    },
  }
}

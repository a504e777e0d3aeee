import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { Plugin as PostcssPlugin } from 'postcss'
import { normalizePath, type Plugin } from 'vite'

const folder = normalizePath(join(dirname(createRequire(import.meta.url).resolve('vant/package.json')), 'es'))

/** The stylesheets of the control that `showConfirmDialog`, `ImagePreview` or `Popup` belongs to. */
function stylesheets(name: string) {
  const words = name.replace(/([a-z])([A-Z])/g, '$1-$2').toLowerCase()
  const control = [words, words.replace(/^(show|close)-(confirm-|loading-|success-|fail-)?/, '')].find(candidate =>
    existsSync(join(folder, candidate, 'style/index.mjs')),
  )
  if (!control) return []
  const list = readFileSync(join(folder, control, 'style/index.mjs'), 'utf8')
  return [...list.matchAll(/"(.+\.css)"/g)].map(([, path]) => join(folder, control, 'style', path!))
}

/** Whoever imports a control from `vant` gets its stylesheets too, so a page loads those of its own controls and no others. */
export function controlStyles(): Plugin {
  return {
    name: 'control-styles',
    transform(code, id) {
      if (id.includes('node_modules') || !/\.(vue|ts)\b/.test(id)) return
      const names = [...code.matchAll(/import\s*\{([^}]+)\}\s*from\s*['"]vant['"]/g)]
        .flatMap(([, list]) => list!.split(','))
        .map(name => name.trim().split(' ')[0]!)
      const files = [...new Set(names.flatMap(stylesheets))]
      if (files.length)
        return { code: `${code}\n${files.map(file => `import '${normalizePath(file)}'`).join('\n')}`, map: null }
    },
  }
}

/**
 * Puts the controls' rules below the app's, whenever they are loaded, and lets their variables follow the theme of the page
 * or dialog they stand in: by themselves they are worked out once for the whole document.
 * The font of their icons, more than all the rest, is left to `later.css`.
 */
export const themedControls: PostcssPlugin = {
  postcssPlugin: 'themed-controls',
  Once(root, { AtRule }) {
    if (!normalizePath(root.source?.input.file ?? '').startsWith(folder)) return
    root.walkRules(rule => {
      rule.selector = rule.selector
        .replace(':root', ':root,.c-page,.c-page-dialog')
        .replace('.van-theme-dark', ':is(.c-page,.c-page-dialog).dark')
    })
    root.walkAtRules('font-face', face => void face.remove())
    const layer = new AtRule({ name: 'layer', params: 'controls', nodes: root.nodes })
    root.removeAll()
    root.append(new AtRule({ name: 'layer', params: 'base, controls, app' }), layer)
  },
}

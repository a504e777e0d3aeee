import type { Plugin } from 'vite'

/** Lets the browser fetch what every start needs beside the first script, not after that has run. */
export function preloadStart(modules: string[]): Plugin {
  return {
    name: 'preload-start',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const files = new Set<string>()
        const add = (name: string) => {
          const chunk = bundle[name]
          if (chunk?.type !== 'chunk' || chunk.isEntry || files.has(name)) return
          files.add(name)
          chunk.imports.forEach(add)
        }
        for (const [name, file] of Object.entries(bundle)) {
          if (file.type === 'chunk' && modules.some(module => file.facadeModuleId?.endsWith(module))) add(name)
        }
        return [...files].map(name => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `./${name}` },
          injectTo: 'head' as const,
        }))
      },
    },
  }
}

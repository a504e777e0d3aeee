import type { Plugin } from 'vite'

const script = { rel: 'modulepreload' }
const style = { rel: 'preload', as: 'style' }
const stylesheets = /<link rel="stylesheet"[^>]*href="([^"]+)"[^>]*>/g

/** Runs once the doubles have loaded: a script waits for the stylesheets above it. */
const useStylesheets = `
  for (const double of document.querySelectorAll('body > link')) {
    const own = document.querySelector('head > link[href="' + double.getAttribute('href') + '"]')
    const use = () => {
      own.sheet.media.mediaText = 'all'
      double.remove()
    }
    if (own.sheet) use()
    else own.onload = use
  }
`

/**
 * The splash screen shows before the stylesheets have come. They lie idle in the head, where their place among the others
 * is, until their doubles below the splash screen have loaded, for which the app's scripts wait.
 */
function paintSplashFirst(html: string) {
  const doubles = [...html.matchAll(stylesheets)].map(([, href]) => ({
    tag: 'link',
    attrs: { rel: 'stylesheet', crossorigin: true, href },
    injectTo: 'body' as const,
  }))
  return {
    html: html.replace(stylesheets, link => link.replace('>', ' media="print">')),
    tags: [...doubles, { tag: 'script', children: useStylesheets, injectTo: 'body' as const }],
  }
}

/** Lets the browser fetch what every start needs beside the first script, not after that has run. */
export function preloadStart(modules: string[]): Plugin {
  return {
    name: 'preload-start',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const files = new Set<string>()
        const add = (name: string) => {
          const chunk = bundle[name]
          if (chunk?.type !== 'chunk' || chunk.isEntry || files.has(name)) return
          files.add(name)
          chunk.viteMetadata?.importedCss.forEach(css => files.add(css))
          chunk.imports.forEach(add)
        }
        for (const [name, file] of Object.entries(bundle)) {
          if (file.type === 'chunk' && modules.some(module => file.moduleIds.some(id => id.endsWith(module)))) add(name)
        }
        const tags = [...files]
          .filter(name => !html.includes(name))
          .map(name => ({
            tag: 'link',
            attrs: { ...(name.endsWith('.css') ? style : script), crossorigin: true, href: `./${name}` },
            injectTo: 'head' as const,
          }))
        const splash = paintSplashFirst(html)
        return { html: splash.html, tags: [...tags, ...splash.tags] }
      },
    },
  }
}

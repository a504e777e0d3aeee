import type { Plugin } from 'vite'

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
export const splashFirst = (): Plugin => ({
  name: 'splash-first',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const doubles = [...html.matchAll(stylesheets)].map(([, href]) => ({
        tag: 'link',
        attrs: { rel: 'stylesheet', crossorigin: true, href },
        injectTo: 'body' as const,
      }))
      return {
        html: html.replace(stylesheets, link => link.replace('>', ' media="print">')),
        tags: [...doubles, { tag: 'script', children: useStylesheets, injectTo: 'body' }],
      }
    },
  },
})

import { rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** In Vite's helper, which sees to what an `import()` needs. */
const PLACE = 'const link = document.createElement("link");'
const PRELOAD = `
  if (!isCss) return new Promise((resolve, reject) => {
    const script = document.createElement("link");
    const failed = () => {
      script.remove(); // the next try needs a new one
      const taker = document.createElement("script");
      Object.assign(taker, { crossOrigin: "", src: dep.href });
      document.head.append(taker);
      document.implementation.createHTMLDocument().adoptNode(taker); // there it never runs
      reject(new Error("Unable to fetch " + dep));
    };
    Object.assign(script, { rel: "preload", as: "script", crossOrigin: "", href: dep.href, onload: resolve, onerror: failed });
    document.head.append(script);
  });
`

/**
 * A browser asks only once for a script that is imported: one that a lost network kept away would be missing until the
 * app starts anew. So an `import()` waits until its scripts are preloaded, and can be tried again before. (To `fetch()` them
 * would do as well, but they would be compiled anew at every start.) Chromium keeps a failed preload for the next who wants
 * the script, and would hand it to every further try: so somebody takes it away at once.
 *
 * Scripts are named by their content. What many import, they import by a name that stays, and an import map in the document
 * tells its file: so a change in one script leaves the names of the others, and returning users fetch that one alone.
 */
export function lateScripts(shared: string[]): Plugin {
  const stylesOnly = new Set<string>()
  /** Scripts by the names that others import them by. */
  const files = new Map<string, string>()
  return {
    name: 'late-scripts',
    apply: 'build',
    config: ({ build: { rolldownOptions, rollupOptions } = {} }) => ({
      build: {
        // The map counts from the document, so only the app's own at the root can have one.
        ...(!rolldownOptions?.input &&
          !rollupOptions?.input && {
            chunkImportMap: true,
            rolldownOptions: { experimental: { chunkImportMap: { include: shared } } },
          }),
        modulePreload: {
          /** Vite leaves out a script that needs no other. */
          resolveDependencies(name, others, { hostType }) {
            const file = files.get(name) ?? name
            return hostType === 'html' || stylesOnly.has(file) ? others : [...new Set([file, ...others])]
          },
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        if (!code.includes(PLACE)) this.error("Vite's helper for late scripts has changed")
        return { code: code.replace(PLACE, PRELOAD + PLACE), map: null }
      },
    },
    generateBundle: {
      order: 'pre',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && file.moduleIds.every(id => /\.css\b/.test(id))) stylesOnly.add(file.fileName)
        }
        const map = bundle['importmap.json']
        if (map?.type !== 'asset') return
        for (const [name, file] of Object.entries<string>(JSON.parse(String(map.source)).imports))
          files.set(name.replace('./', ''), file.replace('./', ''))
      },
    },
    /** The document holds it. */
    writeBundle: ({ dir = '' }) => rmSync(join(dir, 'importmap.json'), { force: true }),
  }
}

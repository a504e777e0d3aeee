import type { Plugin } from 'vite'

/** In Vite's helper, which sees to what an `import()` needs. */
const PLACE = 'const link = document.createElement("link");'
const FETCH = `
  if (!isCss) return fetch(dep.href).then(async reply => {
    if (!reply.ok) throw new Error("Unable to fetch " + dep);
    await reply.arrayBuffer();
  });
`

/**
 * A browser asks only once for a script that is imported: one that a lost network kept away would be missing until the
 * app starts anew. So an `import()` waits until its scripts are in the browser's cache, and can be tried again before.
 */
export function lateScripts(): Plugin {
  const stylesOnly = new Set<string>()
  return {
    name: 'late-scripts',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          /** Vite leaves out a script that needs no other. */
          resolveDependencies: (file, others, { hostType }) =>
            hostType === 'html' || stylesOnly.has(file) ? others : [...new Set([file, ...others])],
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        if (!code.includes(PLACE)) this.error("Vite's helper for late scripts has changed")
        return { code: code.replace(PLACE, FETCH + PLACE), map: null }
      },
    },
    generateBundle: {
      order: 'pre',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && file.moduleIds.every(id => /\.css\b/.test(id))) stylesOnly.add(file.fileName)
        }
      },
    },
  }
}

import { normalizePath, type Plugin } from 'vite'

/** `npm run dev`: the local services answer on Vite's own port, so one address serves the app and its back end. */
export function localServices(): Plugin {
  return {
    name: 'local-services',
    apply: 'serve',
    async configureServer(vite) {
      if (process.env.VITEST) return
      const { attachServices } = await vite.ssrLoadModule('/server/app.ts')
      await attachServices(vite.httpServer, vite.middlewares)
      vite.watcher.on('change', file => {
        // Also what the services share with the app: message kinds, operations, enumerations.
        if (vite.environments.ssr.moduleGraph.getModulesByFile(normalizePath(file))) void vite.restart()
      })
      // Migrations and handlers are found by their names.
      vite.watcher.on('add', file => {
        if (/\/server\/.*(\.sql|handlers\.ts)$/.test(normalizePath(file))) void vite.restart()
      })
    },
  }
}

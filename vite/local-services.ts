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
        if (normalizePath(file).startsWith(`${vite.config.root}/server/`)) void vite.restart()
      })
    },
  }
}

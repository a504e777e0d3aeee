import { createReadStream } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'
import { build } from 'vite'
import { WebSocketServer } from 'ws'

const TYPES: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.wasm': 'application/wasm',
}

/** Files that are served as they stand in the repository. */
const ROOTS: Record<string, string> = { '/web-bridge.js': 'public', '/hosted.html': 'tests/host' }

/** Builds the test page, serves it, and answers its requests: "/echo" for uploads, a socket for everything it hears. */
export async function serveHostPage() {
  const folder = await mkdtemp(join(tmpdir(), 'host-page-'))
  await build({
    logLevel: 'error',
    publicDir: false,
    build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: 'tests/host/page.html' } },
  })
  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url!, 'http://localhost')
    if (request.method === 'POST') {
      const parts: Buffer[] = []
      for await (const part of request) parts.push(part)
      response.end(JSON.stringify({ form: Buffer.concat(parts).toString('latin1') }))
      return
    }
    const root = ROOTS[pathname] ?? folder
    response.setHeader('Content-Type', TYPES[extname(pathname)] ?? 'application/octet-stream')
    createReadStream(join(root, pathname))
      .on('error', () => response.writeHead(404).end())
      .pipe(response)
  })
  const sockets = new WebSocketServer({ server })
  sockets.on('connection', socket => socket.on('message', text => socket.send(`heard ${text}`)))
  await new Promise<void>(listening => server.listen(0, listening))
  const { port } = server.address() as AddressInfo
  return {
    address: `http://localhost:${port}/tests/host/page.html`,
    async close() {
      sockets.clients.forEach(socket => socket.terminate())
      server.closeAllConnections()
      server.close()
      await rm(folder, { recursive: true })
    },
  }
}

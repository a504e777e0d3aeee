import { connect, createServer, type AddressInfo, type Socket } from 'node:net'

const REQUEST = /^[A-Z]+ \//
const BACK_END = /^[A-Z]+ \/(v1|messaging)\b/

/** Passes chunks on in their order, each after the same time. */
function pipeLate(from: Socket, to: Socket, delayOf: (chunk: Buffer) => number) {
  from.on('data', chunk => setTimeout(() => to.destroyed || to.write(chunk), delayOf(chunk)))
  from.on('close', () => to.destroy())
  from.on('error', () => to.destroy())
}

/** The services as a phone finds them: back end and messaging answer after so many ms, the app's own files at once. */
export async function startFar(address: string, latency: number) {
  const port = Number(new URL(address).port)
  const server = createServer({ noDelay: true }, near => {
    const far = connect({ port, host: '127.0.0.1', noDelay: true })
    let delay = 0
    pipeLate(near, far, chunk => {
      const start = chunk.toString('latin1', 0, 20)
      if (REQUEST.test(start)) delay = BACK_END.test(start) ? latency / 2 : 0
      return delay
    })
    pipeLate(far, near, () => delay)
  })
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => server.close() }
}

import { isMainThread, MessageChannel, receiveMessageOnPort, Worker, workerData } from 'node:worker_threads'

/** A lint rule has to answer at once, and the formatter answers later: so that runs in a worker, for which the rule stands still. */
function startFormatter() {
  const { port1: port, port2 } = new MessageChannel()
  const turn = new Int32Array(new SharedArrayBuffer(4))
  new Worker(new URL(import.meta.url), { workerData: { port: port2, turn }, transferList: [port2] }).unref()
  return (text, filepath) => {
    const before = Atomics.load(turn, 0)
    port.postMessage({ text, filepath })
    Atomics.wait(turn, 0, before)
    return receiveMessageOnPort(port).message
  }
}

let isFormatted

export const formatRule = {
  meta: { messages: { unformatted: 'Not formatted: npm run format' } },
  create: context => ({
    Program(node) {
      isFormatted ??= startFormatter()
      if (!isFormatted(context.sourceCode.text, context.filename)) context.report({ node, messageId: 'unformatted' })
    },
  }),
}

if (!isMainThread && workerData?.turn) {
  const { port, turn } = workerData
  const { check, resolveConfig } = await import('prettier')
  port.on('message', async ({ text, filepath }) => {
    // What can't be read is told by the linter's own parser.
    const answer = await check(text, { ...(await resolveConfig(filepath)), filepath }).catch(() => true)
    port.postMessage(answer)
    Atomics.add(turn, 0, 1)
    Atomics.notify(turn, 0)
  })
}

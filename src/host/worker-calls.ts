import { HostError } from './error'

type Calls = Record<string, (...args: any[]) => unknown>

/** In a worker: offers functions to the page. They start in the order in which they were called. */
export function answerCalls(calls: Calls) {
  self.onmessage = async ({ data: { id, name, args } }) => {
    try {
      self.postMessage({ id, value: await calls[name]!(...args) })
    } catch (error) {
      const { errMsg = `${name}:fail ${error}`, ...more } = error as Partial<HostError>
      self.postMessage({ id, error: { errMsg, ...more } })
    }
  }
}

/** In the page: calls the functions that a worker offers. */
export function callWorker<Offered extends Calls>(worker: Worker) {
  const waiting = new Map<number, { resolve: (value: any) => void; reject: (error: HostError) => void }>()
  let lastId = 0
  let broken: HostError | undefined

  worker.onmessage = ({ data: { id, value, error } }) => {
    const caller = waiting.get(id)
    waiting.delete(id)
    if (error) caller?.reject(new HostError(error.errMsg, error))
    else caller?.resolve(value)
  }
  worker.onerror = event => {
    broken = new HostError(`worker:fail ${event.message ?? 'not loaded'}`)
    for (const caller of waiting.values()) caller.reject(broken)
    waiting.clear()
  }

  return <Name extends keyof Offered>(name: Name, ...args: Parameters<Offered[Name]>) =>
    new Promise<Awaited<ReturnType<Offered[Name]>>>((resolve, reject) => {
      if (broken) throw broken
      worker.postMessage({ id: ++lastId, name, args })
      waiting.set(lastId, { resolve, reject })
    })
}

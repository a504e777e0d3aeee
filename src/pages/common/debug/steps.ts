import { useAction } from '@/components/controls/use-action'
import type { HostError } from '@/host/error'
import { hideLoading, showLoading, toast } from '@/host/notices'

/** Long enough to read what SQLite says. */
const FAILURE_SHOWN = 3000

/** What went wrong, whichever part of the app tells it. */
export function reasonOf(error: unknown) {
  const { message, errMsg } = (error ?? {}) as Partial<Error & HostError>
  return message || errMsg || String(error)
}

export const tellFailure = (prefix: string, error: unknown) => toast(prefix + reasonOf(error), { ms: FAILURE_SHOWN })

/** Covers the page while a step runs, and not what comes of it. */
export async function runStep<Result>(text: string, work: () => Promise<Result>) {
  showLoading(text)
  try {
    return await work()
  } finally {
    hideLoading()
  }
}

/** In set-up: does what a button says, one thing at a time. A failure is told behind the given words. */
export function useTool() {
  const { act } = useAction()
  return (work: () => unknown, failure: string) =>
    act(async () => {
      try {
        await work()
      } catch (error) {
        tellFailure(failure, error)
      }
    })
}

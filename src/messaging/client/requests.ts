import { MessagingError, messagingCodes } from './types'
import type { AnswerFrame, AnswerOf, Operation, Request, RequestOf } from './wire'

interface Pending {
  request: Request
  isAct: boolean
  resolve(data: never): void
  reject(error: MessagingError): void
  timer: ReturnType<typeof setInterval>
}

export interface Waiting {
  /** The user has tapped for it and waits. */
  isAct?: boolean
  /** Nobody does: on a slow network it may take as long as the connection lasts. */
  isPatient?: boolean
}

export const noConnection = (reason: string) => new MessagingError(messagingCodes.NO_CONNECTION, reason)

/**
 * Requests wait until the client is ready. One without an answer goes out again after a reconnect: the service
 * knows a message by its id, and the other operations may be repeated.
 */
export function createRequests(send: (text: string) => void, answerWithin: number) {
  const pending = new Map<Request['id'], Pending>()
  let isOpen = false
  let lastId = 0

  const settle = (id: Request['id']) => {
    const found = pending.get(id)
    clearInterval(found?.timer)
    pending.delete(id)
    return found
  }

  return {
    ask<Name extends Operation>(
      operation: Name,
      data: RequestOf<Name>,
      { isAct = false, isPatient = false }: Waiting = {},
    ) {
      return new Promise<AnswerOf<Name>>((resolve, reject) => {
        const request: Request = { id: ++lastId, operation, data }
        const timer = setInterval(() => {
          if (!isPatient || !isOpen) settle(request.id)?.reject(noConnection('No answer in time'))
        }, answerWithin)
        pending.set(request.id, { request, isAct, resolve, reject, timer })
        if (isOpen) send(JSON.stringify(request))
      })
    },

    /** In the order in which they were made. */
    open() {
      isOpen = true
      for (const { request } of pending.values()) send(JSON.stringify(request))
    },
    hold: () => void (isOpen = false),
    cancel(reason: string, { onlyActs = false } = {}) {
      for (const [id, { isAct }] of [...pending]) if (isAct || !onlyActs) settle(id)?.reject(noConnection(reason))
    },

    settle(frame: AnswerFrame) {
      const found = settle(frame.id)
      if ('error' in frame) found?.reject(new MessagingError(frame.error.code, frame.error.message))
      else found?.resolve(frame.data as never)
    },
  }
}

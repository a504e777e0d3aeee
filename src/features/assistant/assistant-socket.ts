import { reactive } from 'vue'
import { userApi } from '@/api'
import {
  AnswerStatus,
  AppFrameType,
  ASSISTANT_SOCKET,
  ServiceFrameType,
  type AppFrame,
  type ServiceFrame,
} from '@/api/assistant-wire'
import { session } from '@/api/session'
import { $const } from '@/base/constants'
import { MINUTE } from '@/base/durations'
import { randomId } from '@/base/random-ids'
import { app, network } from '@/host/app'
import { http, type Socket } from '@/host/http'

// In ms.
/** Between attempts to connect; the last one repeats. */
const PAUSES = [1000, 2000, 5000, 10_000, 30_000]
const OPENS_WITHIN = 10_000
const PING_EVERY = 20_000
const PONG_WITHIN = MINUTE
/** A phone that comes back after a longer silence can't tell whether the connection still holds. */
const STALE_AFTER = 30_000
/** From one word of an answer to the next. */
const ANSWERS_WITHIN = MINUTE
/** A page that opens in place of another one takes over its connection. */
const LINGERS = 100

const HEX = 16
export const requestId = () => randomId(32, false, HEX).toLowerCase()

/**
 * The connection to the assistant: there while a page holds it. When it is lost it comes back after growing pauses, and at
 * once with the network or the app.
 */
function createAssistantSocket(
  askToken = async () => (await userApi.getImToken({ userId: session.userId() })).data.token,
  openSocket: (url: string) => Socket = http.socket,
) {
  const state = reactive({
    isConnected: false,
    /** A question was sent, and its answer is not complete. */
    isResponding: false,
    isThinking: false,
  })
  const listeners = new Set<(frame: ServiceFrame) => void>()
  let holders = 0
  let socket: Socket | undefined
  /** Raised with every attempt and every end: what an older one still brings is nobody's. */
  let serial = 0
  let isConnecting = false
  let failures = 0
  let heardAt = 0
  let [retry, heartbeat, pong, answer]: (ReturnType<typeof setTimeout> | undefined)[] = []

  function drop() {
    serial++
    for (const timer of [retry, heartbeat, pong, answer]) clearTimeout(timer)
    pong = undefined
    if (socket) {
      socket.onOpen = socket.onMessage = socket.onClose = () => {}
      socket.close()
    }
    socket = undefined
    isConnecting = false
    Object.assign(state, { isConnected: false, isResponding: false, isThinking: false })
  }

  function lose() {
    drop()
    if (!holders) return
    const pause = PAUSES[Math.min(failures++, PAUSES.length - 1)]!
    retry = setTimeout(() => network.isConnected && connect(), pause * (0.5 + Math.random() / 2))
  }

  const send = (frame: AppFrame) => socket?.send(JSON.stringify(frame)) ?? false

  function ping() {
    send({ requestId: requestId(), reqMsg: '', type: AppFrameType.PING })
    pong ??= setTimeout(lose, PONG_WITHIN)
    heartbeat = setTimeout(ping, PING_EVERY)
  }

  function expectAnswer(isExpected: boolean) {
    clearTimeout(answer)
    state.isResponding = isExpected
    if (isExpected) answer = setTimeout(lose, ANSWERS_WITHIN)
  }

  function follow({ status }: NonNullable<ServiceFrame['respMsg']>) {
    const isThinking = [AnswerStatus.THINKING, AnswerStatus.STILL_THINKING].includes(status)
    if (!isThinking && !(status in AnswerStatus)) return
    state.isThinking = isThinking
    expectAnswer(isThinking || status === AnswerStatus.PIECE)
  }

  function hear(text: string) {
    let frame: ServiceFrame
    try {
      frame = JSON.parse(text)
    } catch {
      return
    }
    if (frame?.type === ServiceFrameType.PONG) {
      heardAt = Date.now()
      clearTimeout(pong)
      pong = undefined
    }
    if (!frame || [ServiceFrameType.LINK, ServiceFrameType.PONG].includes(frame.type)) return
    if (frame.type === ServiceFrameType.ANSWER && frame.respMsg) follow(frame.respMsg)
    listeners.forEach(listener => listener(frame))
  }

  async function connect() {
    drop()
    const mine = serial
    isConnecting = true
    retry = setTimeout(lose, OPENS_WITHIN)
    const token = await askToken().catch(() => '')
    if (mine !== serial) return
    if (!token || !holders) return lose()
    // The address lets the account in: it is noted nowhere.
    const address = `${$const.wsUrl || $const.baseUrl}${ASSISTANT_SOCKET}?token=${encodeURIComponent(token)}`
    socket = openSocket(address)
    socket.onOpen = () => {
      clearTimeout(retry)
      isConnecting = false
      failures = 0
      heardAt = Date.now()
      heartbeat = setTimeout(ping, PING_EVERY)
      state.isConnected = true
    }
    socket.onMessage = hear
    socket.onClose = lose
  }

  function wake() {
    const isFresh = state.isConnected && Date.now() - heardAt <= STALE_AFTER
    if (!holders || isConnecting || isFresh) return
    failures = 0
    void connect()
  }
  app.onForeground(wake)
  network.onChange(({ isConnected }) => (isConnected ? wake() : lose()))

  return {
    state,
    /** Until the answer is called. */
    hold() {
      holders++
      if (!state.isConnected && !isConnecting) void connect()
      return () => {
        holders--
        setTimeout(() => holders || drop(), LINGERS)
      }
    },
    onFrame(listener: (frame: ServiceFrame) => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Answers whether it has left the phone. */
    ask(id: string, msg: string, myUserRoleId: string) {
      const isSent =
        state.isConnected && send({ requestId: id, reqMsg: { msg, myUserRoleId }, type: AppFrameType.QUESTION })
      if (isSent) {
        expectAnswer(true)
        state.isThinking = true
      }
      return isSent
    },
  }
}

export const assistantSocket = createAssistantSocket()

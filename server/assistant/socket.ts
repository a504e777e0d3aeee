/*
 * Runs the assistant's WebSocket: it lets connections in by token, reads their frames, and sends
 * answers in timed pieces. A frame goes from `hear` to a pong or to `hearQuestion`, which gets the
 * whole answer from `ask` before `speak` sends it out. The set of connections is the shared state:
 * the limit for each account, the sweep and the check whether somebody still listens all rest on
 * it.
 */
import type { IncomingMessage, Server } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import { WebSocketServer, type WebSocket } from 'ws'
import {
  AnswerStatus,
  AppFrameType,
  ASSISTANT_SOCKET,
  ServiceFrameType,
  type AnswerEvent,
  type AppFrame,
  type ServiceFrame,
} from '@/api/assistant-wire'
import { accountOfSignIn, ownsRole } from '../accounts/accounts'
import { text } from '../arguments'
import { Refusal } from '../handler'
import type { World } from '../world'
import { ask, UsedUp } from './rounds'
import { createTokenReader } from './token'

/** In ms. */
const PACE = { thinks: 600, piece: 70 }
/** The app pings every 20 seconds. */
const SILENCE_LIMIT = 70_000
/**
 * With this step a silent connection ends some 70 to 80 seconds after its last frame.
 */
const SWEEP_EVERY = 10_000

const PIECE = 5
const LONGEST_FRAME = 256 * 1024
/** In bytes: many times what is said while a phone is away. Who asks on and on and reads nothing would fill the memory. */
const MOST_UNREAD = 2 ** 20
/** Of one account: a phone that has lost its connection comes back before the old one has ended. */
const MOST_CONNECTIONS = 4

interface Connection {
  socket: WebSocket
  userId: string
  signIn: string
  origin: string
  heardAt: number
  isAnswering?: boolean
}

/**
 * Null for broken JSON, an unknown type or an id that is empty or no text; `hear` closes the
 * connection on it.
 */
function readFrame(data: string): AppFrame | null {
  try {
    const frame = JSON.parse(data)
    return [AppFrameType.PING, AppFrameType.QUESTION].includes(frame?.type) && text(frame.requestId, 64) ? frame : null
  } catch {
    return null
  }
}

/** Complete characters, so that no piece ends inside an emoji. */
function* piecesOf(answer: string) {
  // Twelve characters make pieces of 5, 5 and 2; an empty answer makes none.
  const characters = [...answer]
  for (let at = 0; at < characters.length; at += PIECE) yield characters.slice(at, at + PIECE).join('')
}

/** The assistant's side of its socket: it answers questions piece by piece. */
export function createAssistant(world: World) {
  // Made once and kept, since the reader remembers which tokens have been used.
  const readToken = createTokenReader(world)
  const connections = new Set<Connection>()
  // A copy, so that changes from outside leave `PACE` itself alone.
  const pace = { ...PACE }

  const write = ({ socket }: Connection, frame: ServiceFrame) => {
    if (socket.bufferedAmount > MOST_UNREAD) socket.terminate()
    else socket.send(JSON.stringify(frame))
  }
  const tell = (connection: Connection, requestId: string, event: Partial<AnswerEvent>) =>
    write(connection, {
      requestId,
      respMsg: { msg: '', status: AnswerStatus.FAILED, statusDesc: '', ...event },
      type: ServiceFrameType.ANSWER,
    })

  async function speak(connection: Connection, requestId: string, answer: string) {
    tell(connection, requestId, { status: AnswerStatus.THINKING })
    await pause(pace.thinks)
    for (const msg of piecesOf(answer)) {
      // The connection may have closed during the pause; its 'close' handler has then taken it out
      // of the set.
      if (!connections.has(connection)) return
      tell(connection, requestId, { status: AnswerStatus.PIECE, msg })
      await pause(pace.piece)
    }
    if (connections.has(connection)) tell(connection, requestId, { status: AnswerStatus.COMPLETE })
  }

  async function hearQuestion(connection: Connection, { requestId, reqMsg }: AppFrame) {
    const { userId, origin } = connection
    const { msg, myUserRoleId } = reqMsg || { msg: '', myUserRoleId: '' }
    const roleId = text(myUserRoleId)
    try {
      // `ask` runs without a pause and the flag is set right after it, so a second question cannot
      // slip in between. Setting it only then also means that a refused question does not block
      // the next one.
      if (connection.isAnswering) throw new Refusal('等小萤宝说完这句吧')
      if (!ownsRole(world.database, userId, roleId)) throw new Refusal('您没有权限')
      const question = { requestId, text: typeof msg === 'string' ? msg : '', userId, roleId, origin }
      const answer = ask(world, question)
      connection.isAnswering = true
      await speak(connection, requestId, answer)
      connection.isAnswering = false
    } catch (error) {
      // Only refusals are told to the user. Other errors go up to the handler in `welcome`, which
      // logs them and ends the connection.
      if (!(error instanceof Refusal)) throw error
      const status = error instanceof UsedUp ? AnswerStatus.USED_UP : AnswerStatus.REFUSED
      tell(connection, requestId, { status, statusDesc: error.message })
    }
  }

  async function hear(connection: Connection, data: string) {
    connection.heardAt = Date.now()
    const frame = readFrame(data)
    // Looked up again for each frame, so a connection does not outlive its sign-in beyond the next
    // thing it sends.
    const isSignedIn = accountOfSignIn(world.database, connection.signIn)
    if (!frame || !isSignedIn) return connection.socket.close()
    const { requestId, type } = frame
    if (type === AppFrameType.PING) return write(connection, { requestId, type: ServiceFrameType.PONG })
    // The shortened id is the one stored with the round and repeated in each piece of the answer.
    await hearQuestion(connection, { ...frame, requestId: text(requestId, 64) })
  }

  function welcome(socket: WebSocket, { headers }: IncomingMessage, who: { userId: string; signIn: string }) {
    // The address by which this client reached the server, for links inside answers. It counts as
    // https only if the Origin header says so; without that header it is http.
    const origin = `${headers.origin?.startsWith('https:') ? 'https' : 'http'}://${headers.host}`
    const connection: Connection = { ...who, socket, origin, heardAt: Date.now() }
    connections.add(connection)
    socket.on('message', data => {
      hear(connection, String(data)).catch(error => {
        world.log(`Assistant: ${error instanceof Error ? error.stack : error}`)
        socket.terminate()
      })
    })
    // Without a listener an 'error' event would be thrown and could bring down the process.
    socket.on('error', () => socket.terminate())
    socket.on('close', () => connections.delete(connection))
  }

  const sockets = new WebSocketServer({ noServer: true, maxPayload: LONGEST_FRAME })
  // `unref` keeps this timer from holding the process open.
  const sweeping = setInterval(() => {
    for (const { socket, heardAt } of connections) if (heardAt < Date.now() - SILENCE_LIMIT) socket.terminate()
  }, SWEEP_EVERY).unref()
  const cut = () => connections.forEach(({ socket }) => socket.terminate())

  return {
    attach(server: Server) {
      server.on('upgrade', (request, socket, head) => {
        const [path, query] = (request.url ?? '').split('?')
        // Other paths are left untouched for whoever else listens for upgrades.
        if (path !== ASSISTANT_SOCKET) return
        // Reading the token uses it up, so a client turned away for too many connections needs a
        // new one.
        const who = readToken(new URLSearchParams(query).get('token') ?? '')
        const others = [...connections].filter(({ userId }) => userId === who?.userId)
        if (!who || others.length >= MOST_CONNECTIONS) {
          // An upgrade comes with a bare socket and no response object, so the HTTP answer is
          // written by hand.
          return void socket.end(
            `HTTP/1.1 ${who ? '429 Too Many Requests' : '401 Unauthorized'}\r\nConnection: close\r\n\r\n`,
          )
        }
        sockets.handleUpgrade(request, socket, head, client => welcome(client, request, who))
      })
    },
    /** As a lost network does it: without a word. */
    cut,
    /** May be changed while it speaks. */
    pace,
    close() {
      clearInterval(sweeping)
      cut()
      sockets.close()
    },
  }
}

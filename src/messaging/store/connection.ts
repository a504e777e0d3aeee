import { chatApi } from '@/api'
import { session } from '@/api/session'
import { createThrottle } from '@/base/timing'
import { database as host, isDamage, isFull, type Database } from '@/host/database'
import { HostError } from '@/host/error'
import { toast } from '@/host/notices'
import { schemaKeys } from './schema'

const SQL_REPORT = 100

/** The open database and what belongs to it: a new file needs its tables again. */
interface Connection {
  database: Database
  /** The runs that make a user's tables, by user id. */
  tables: Map<string, Promise<void>>
}

let current: Promise<Connection> | undefined
/** Another window has the file. */
let isLeft = false

const start = async (): Promise<Connection> => ({ database: await host.open(schemaKeys.dbpath), tables: new Map() })

async function open() {
  try {
    return await start()
  } catch (error) {
    if (!isDamage(error)) throw error
    await host.setAside(schemaKeys.dbpath)
    return start()
  }
}

/** The app's one connection, opened by the first call; calls that come meanwhile share the opening. */
export function connect(): Promise<Connection> {
  if (isLeft) return Promise.reject(new HostError('database.open:fail another window has it'))
  if (!current) {
    const opening = open()
    current = opening
    opening.catch(() => current === opening && (current = undefined))
  }
  return current
}

/** Starts a new file in place of one that turned out to be damaged. The sync fills it again. */
function replaceDamaged(connection: Connection, used: Promise<Connection>) {
  if (current !== used) return // another statement has found it first
  const replacing = connection.database
    .close()
    .catch(() => {})
    .then(() => host.setAside(schemaKeys.dbpath))
    .then(start)
  current = replacing
  replacing.catch(() => current === replacing && (current = undefined))
}

const TELL_EVERY = 60_000
const once = createThrottle()
/** What comes now is not shown; the next sync brings it. */
const tellFull = () => toast('手机存储空间不足，新消息可能无法显示', { ms: 3000 })

/**
 * Runs work on the connection. Its failure is reported to the back end with the statements, which hold no values, and
 * passed on.
 */
export async function runOn<Result>(
  connecting: Promise<Connection>,
  statements: () => string,
  work: (database: Database) => Promise<Result>,
): Promise<Result> {
  const caller = new Error()
  const connection = await connecting
  try {
    return await work(connection.database)
  } catch (error) {
    if (!(error instanceof HostError)) throw error // the caller's own
    if (isDamage(error)) replaceDamaged(connection, connecting)
    if (isFull(error)) once(tellFull, TELL_EVERY)
    const report = {
      msgType: SQL_REPORT,
      content: statements(),
      errorInfo: error.errMsg,
      userId: session.userId(),
      callStack: caller.stack?.split('\n').slice(1, 6).join('\n') ?? '',
    }
    chatApi.saveErrorMsg(report).catch(() => {})
    throw error
  }
}

/** Leaves the file to another window, which waits for it. Until the app starts anew every statement here fails. */
export async function closeDatabase() {
  isLeft = true
  const closing = current
  current = undefined
  await closing?.then(({ database }) => database.close()).catch(() => {})
}

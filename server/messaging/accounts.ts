import type { KickOutType } from '@/messaging/client/types'
import type { LoginRequest, PlainEvent } from '@/messaging/client/wire'
import type { Database } from '../database'
import { seconds } from './log'

export type EventName = PlainEvent['name']

export interface EventRow {
  number: number
  name: EventName
  /** Position of the message that the event is about. */
  message: number
}

interface LoginRow {
  login: number
  device: string
  lastEvent: number
}

export type Accounts = ReturnType<typeof openAccounts>

/** The accounts' logins and their streams of numbered events. */
export function openAccounts(database: Database) {
  const known = (userID: string) =>
    database.one<LoginRow>('select * from chatLogins where userId = ?', userID) ?? {
      login: 0,
      device: '',
      lastEvent: 0,
    }
  const eventsAfter = (userID: string, number: number, limit: number) =>
    database.all<EventRow>(
      'select number, name, message from chatEvents where userId = ? and number > ? order by number limit ?',
      userID,
      number,
      limit,
    )

  return {
    /** What has ended the login with which a client comes back. Nobody goes on with one that was never given. */
    endOfLogin({ userID, device, login }: LoginRequest): KickOutType | undefined {
      const newest = known(userID)
      if (login === undefined || login === newest.login) return
      if (!(login < newest.login)) return 'signatureExpired'
      return newest.device === device ? 'multipleInstances' : 'multipleDevices'
    },

    /** A new login ends all older ones. A client that reconnects keeps its own. */
    logIn({ userID, device, login }: LoginRequest) {
      const current = login ?? known(userID).login + 1
      database.run(
        `insert into chatLogins (userId, login, device) values (?, ?, ?)
         on conflict do update set login = excluded.login, device = excluded.device`,
        userID,
        current,
        device,
      )
      return current
    },

    addEvent(userIDs: string[], name: EventName, message: number) {
      const list = JSON.stringify(userIDs)
      database.run(
        `insert into chatLogins (userId, lastEvent) select value, 1 from json_each(?) where true
         on conflict do update set lastEvent = lastEvent + 1`,
        list,
      )
      database.run(
        `insert into chatEvents (userId, number, name, message, time)
         select userId, lastEvent, ?, ?, ? from chatLogins where userId in (select value from json_each(?))`,
        name,
        message,
        seconds(),
        list,
      )
    },
    eventsAfter,

    /** The account's newest event, and whether all behind the one that a client names are there to go on with. */
    resumeAt(userID: string, number: number | null) {
      const { lastEvent: last } = known(userID)
      const kept = 'select count(*) as count from chatEvents where userId = ? and number > ?'
      const isKnown = number !== null && database.one(kept, userID, number).count === last - number
      return { last, isKnown }
    },
    forgetEvent: (userID: string, number: number) =>
      database.run('delete from chatEvents where userId = ? and number = ?', userID, number),
    /** Save those that take messages away: the lists of chats can't tell them. */
    forgetEventsBefore: (time: number) =>
      database.run("delete from chatEvents where time < ? and name not in ('revoked', 'deleted', 'cleared')", time),
  }
}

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
  const lastLogin = (userID: string, signIn: string) =>
    database.one<{ login: number }>('select login from chatSignIns where userId = ? and signIn = ?', userID, signIn)
      ?.login
  const eventsAfter = (userID: string, number: number, limit: number) =>
    database.all<EventRow>(
      'select number, name, message from chatEvents where userId = ? and number > ? order by number limit ?',
      userID,
      number,
      limit,
    )

  return {
    /**
     * A new login ends all older ones. A client that reconnects keeps its own, unless a newer one came meanwhile: then the
     * answer says what ended it. So it does when a phone starts again whose user has since signed in on another.
     */
    logIn({ userID, device, login }: LoginRequest, signIn: string): { login: number } | { endedBy: KickOutType } {
      const newest = known(userID)
      const isElsewhere = newest.device !== device
      const former = login ?? (isElsewhere ? lastLogin(userID, signIn) : undefined)
      if (former !== undefined && former < newest.login) {
        return { endedBy: isElsewhere ? 'multipleDevices' : 'multipleInstances' }
      }
      const current = login ?? newest.login + 1
      database.run(
        `insert into chatLogins (userId, login, device) values (?, ?, ?)
         on conflict do update set login = excluded.login, device = excluded.device`,
        userID,
        current,
        device,
      )
      database.run(
        'insert or replace into chatSignIns (userId, signIn, login) values (?, ?, ?)',
        userID,
        signIn,
        current,
      )
      return { login: current }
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

import { messageTypes } from '@/base/enums'
import { timeoutOrResolve } from '@/base/timing'
import { createListeners } from './events'
import { newMessage } from './new-message'
import { noConnection, type Waiting } from './requests'
import { createSession } from './session'
import { defaultTimes, type ClientSettings } from './settings'
import type { Message, MessagingClient, NewMessage, Payload } from './types'
import { uploadedPayload, uploadFailure, type LocalFile } from './uploads'
import type { NumberedEvent, Operation, RequestOf } from './wire'

export function createMessagingClient(given: ClientSettings): MessagingClient {
  const settings = { ...defaultTimes, ...given }
  const listeners = createListeners()
  /** Messages sent from here, by id, until the service sends them back as an event. */
  const own = new Map<string, { arrive(message: Message): void; stored: Promise<unknown> }>()

  /** A message sent from here came back as an event: hands it to its send, which may still wait for an answer. */
  const hasStored = (message: Message) => {
    const sent = own.get(message.ID)
    own.delete(message.ID)
    sent?.arrive(message)
    return sent?.stored
  }

  const deliver = (events: NumberedEvent[]): Promise<unknown> => {
    const work: Promise<unknown>[] = []
    let received: Message[] = []
    const handOnReceived = () => {
      if (received.length) work.push(listeners.emit('received', received))
      received = []
    }
    for (const event of events) {
      if (event.name === 'received') {
        const stored = hasStored(event.data)
        if (stored) work.push(stored)
        else received.push(event.data)
        continue
      }
      handOnReceived()
      if (event.name === 'missed') work.push(listeners.emit('missed', event.data), deliver(event.events))
      else work.push(listeners.emit(event.name, [event.data] as never))
    }
    handOnReceived()
    return Promise.all(work)
  }

  const session = createSession(settings, {
    onReady: isReady => void listeners.emit(isReady ? 'ready' : 'notReady', undefined),
    onKickedOut: type => void listeners.emit('kickedOut', { type }),
    onEvents: deliver,
  })

  settings.onWake?.(session.wake)

  const ask = async <Name extends Operation>(operation: Name, data: RequestOf<Name>, waiting?: Waiting) => ({
    data: await session.ask(operation, data, waiting),
  })
  /** For what the user has tapped and waits for: without a network it fails at once. */
  const act = <Name extends Operation>(operation: Name, data: RequestOf<Name>) =>
    settings.isOffline?.() ? Promise.reject(noConnection('No network')) : ask(operation, data, { isAct: true })
  const done = { data: {} }

  const maker =
    <Content extends Payload>(type: string) =>
    (message: NewMessage<Content>) =>
      newMessage(session.userID(), type, message)
  const fileMaker =
    <File extends LocalFile['file']>(type: string) =>
    ({ payload, onProgress, ...message }: NewMessage<{ file: File }>) =>
      newMessage(session.userID(), type, { ...message, payload: { ...payload, onProgress } })

  return {
    get ready() {
      return session.isReady()
    },
    open: session.open,
    startOver: session.startOver,
    async login(userID, userSig) {
      await session.login(userID, userSig)
      return done
    },
    async logout() {
      session.logout()
      return done
    },

    createTextMessage: maker(messageTypes.MSG_TEXT),
    createCustomMessage: maker(messageTypes.MSG_CUSTOM),
    createImageMessage: fileMaker(messageTypes.MSG_IMAGE),
    createVideoMessage: fileMaker(messageTypes.MSG_VIDEO),
    createAudioMessage: fileMaker(messageTypes.MSG_SOUND),

    async sendMessage(message, { isWanted = () => true, store = async () => {}, ...options } = {}) {
      const { ID, random, to, conversationType, type, cloudCustomData } = message
      const payload = await uploadedPayload(settings, message).catch(error => Promise.reject(uploadFailure(error)))
      // Both may have changed during the upload.
      if (message.from !== session.userID()) throw noConnection('Another account has logged in')
      if (!isWanted()) throw noConnection('The user has removed the message')
      const request = { ID, random, to, conversationType, type, payload, cloudCustomData, ...options }
      let arrive = (_message: Message) => {}
      const event = new Promise<Message>(resolve => (arrive = resolve))
      const sent = Promise.race([event, session.ask('send', request).then(({ message }) => message)])
      const stored = sent.then(store).catch(() => {})
      own.set(ID, { arrive, stored })
      try {
        const message = await sent
        await timeoutOrResolve({ fn: () => stored, timeout: settings.storeWithin })
        return { data: { message } }
      } catch (error) {
        own.delete(ID)
        throw error
      }
    },

    listConversations: () => ask('listConversations', null),
    listMessages: query => ask('listMessages', query),
    listGroupMessages: query => ask('listGroupMessages', query),
    revokeMessage: ({ conversationID, sequence, time, random }) =>
      act('revoke', { conversationID, sequence, time, random }),
    modifyMessage: ({ conversationID, sequence, time, random, cloudCustomData }) =>
      act('modify', { conversationID, sequence, time, random, cloudCustomData }),
    listChats: from => ask('listChats', { from }, { isPatient: true }),
    listChat: query => ask('listChat', query, { isPatient: true }),
    async markRead(conversationID, chat, sequence) {
      await ask('markRead', { conversationID, chat, sequence })
      return done
    },
    createGroup: ({ groupID, name, introduction, avatar, maxMemberCount }) =>
      act('createGroup', { groupID, name, introduction, avatar, maxMemberCount }),
    async setRemindType(groupID, type) {
      await act('setRemindType', { groupID, type })
      return done
    },
    memberProfile: (groupID, userID) => ask('memberProfile', { groupID, userID }),

    on: listeners.on,
    off: listeners.off,
  }
}

import { messageTypes } from '@/base/enums'
import { createListeners } from './events'
import { newMessage } from './new-message'
import { noConnection } from './requests'
import { createSession } from './session'
import { defaultTimes, type ClientSettings } from './settings'
import type { Message, MessagingClient, NewMessage, Payload } from './types'
import { uploadedPayload, uploadFailure, type LocalFile } from './uploads'
import type { NumberedEvent, Operation, RequestOf } from './wire'

export function createMessagingClient(given: ClientSettings): MessagingClient {
  const settings = { ...defaultTimes, ...given }
  const listeners = createListeners()
  /** Sends whose answer is still out, by message id. */
  const sending = new Map<string, (message: Message) => void>()
  /** Those that were answered, until their event comes by. */
  const answered = new Set<string>()

  /** An own message that came back as an event: true when its sender has it, or gets it now. */
  const isAnswer = (message: Message) => {
    sending.get(message.ID)?.(message)
    return sending.has(message.ID) || answered.delete(message.ID)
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
        if (isAnswer(event.data)) work.push(new Promise(resolve => setTimeout(resolve, settings.storeWithin)))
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

  const ask = async <Name extends Operation>(operation: Name, data: RequestOf<Name>) => ({
    data: await session.ask(operation, data),
  })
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

    async sendMessage(message, { isWanted = () => true, ...options } = {}) {
      const { ID, random, to, conversationType, type, cloudCustomData } = message
      const payload = await uploadedPayload(settings, message).catch(error => Promise.reject(uploadFailure(error)))
      // Uploads take their time.
      if (message.from !== session.userID()) throw noConnection('Another account has logged in')
      if (!isWanted()) throw noConnection('The user has removed the message')
      const event = new Promise<Message>(resolve => sending.set(ID, resolve))
      const answer = session
        .ask('send', { ID, random, to, conversationType, type, payload, cloudCustomData, ...options })
        .then(({ message }) => {
          if (sending.has(ID)) answered.add(ID)
          return message
        })
      try {
        return { data: { message: await Promise.race([answer, event]) } }
      } finally {
        sending.delete(ID)
      }
    },

    listConversations: () => ask('listConversations', null),
    listMessages: query => ask('listMessages', query),
    listGroupMessages: query => ask('listGroupMessages', query),
    revokeMessage: ({ conversationID, sequence, time, random }) =>
      ask('revoke', { conversationID, sequence, time, random }),
    modifyMessage: ({ conversationID, sequence, time, random, cloudCustomData }) =>
      ask('modify', { conversationID, sequence, time, random, cloudCustomData }),
    listChats: () => ask('listChats', null),
    listChat: query => ask('listChat', query),
    async markRead(conversationID, chat) {
      await ask('markRead', { conversationID, chat })
      return done
    },
    createGroup: ({ groupID, name, introduction, avatar, maxMemberCount }) =>
      ask('createGroup', { groupID, name, introduction, avatar, maxMemberCount }),
    async setRemindType(groupID, type) {
      await ask('setRemindType', { groupID, type })
      return done
    },
    memberProfile: (groupID, userID) => ask('memberProfile', { groupID, userID }),

    on: listeners.on,
    off: listeners.off,
  }
}

import { HelloSource } from '@/base/enums'
import { throttle } from '@/base/timing'
import { ps } from '@/core/navigation'
import { pages } from '@/host/pages'
import { conversationRoles } from '@/messages/roles'
import type { Chat } from '@/messaging/conversations/chat-list'
import { readAhead, whenReadAhead } from '@/messaging/newest-messages'

function linkTo(chat: Chat) {
  if (chat.isgroup) {
    const { id: sid, unread, name: groupName, memberCount } = chat
    const { noticeMsgs = '', atMsgs = '', giftMsgs = '', redPacketMsgs = '', exclusiveRedPacketMsgs = '' } = chat
    const concerning = { noticeMsgs, atMsgs, giftMsgs, redPacketMsgs, exclusiveRedPacketMsgs }
    return pages.link('pages/chat/chat-c2cgroup', { sid, unread, groupName, memberCount, ...concerning })
  }
  const { me: meRole, peer: peerRole } = conversationRoles(chat)
  return pages.link('pages/chat/chat-c2c', {
    sid: chat.id,
    // The page comes in with the name and the picture that were tapped.
    chatObj: { meRole, peerRole, peerUserId: chat.conversationID.replace('C2C', '') },
    hello: chat.friendRelationStatus ? 0 : 1,
    nickname: chat.remark,
    unreadCount: chat.unread || 0,
    peerPid: chat.peerPid,
    ...(chat.helloSource === HelloSource.KUOLIE && { helloSource: HelloSource.KUOLIE }),
  })
}

/** Opens the page of a conversation or a group; the app's throttle drops a second tap. */
export function openChat(chat: Chat) {
  throttle(async () => {
    await whenReadAhead(chat.id)
    ps.assertLoginStatusAndDo(() => pages.go('navigateTo', linkTo(chat)))
  })
}

/**
 * In frames: a finger that scrolls has moved by then, and is not held up by a page that nobody wants. Timers would wait
 * until the browser knows what it does.
 */
const RESTS = 2
/** In px: a finger that goes further scrolls or swipes. */
const STILL = 4
/** In ms: after a tap, the page has been opened by then, or nobody wants it. */
const TAKEN = 500

/** In ms: a longer press is no tap. */
const LONG_PRESS = 500

/** For a row under a finger: reads what its chat shows first, and sets the page up while the finger rests. */
export function expectChat(chat: Chat, { clientX, clientY, view, pointerType, timeStamp }: PointerEvent) {
  readAhead(chat.id)
  const press = new AbortController()
  const { signal } = press
  let forget = () => {}

  async function setUp() {
    for (let frame = 0; frame < RESTS; frame++) await new Promise(requestAnimationFrame)
    await whenReadAhead(chat.id)
    if (!signal.aborted) forget = pages.expect(linkTo(chat))
  }
  void setUp()

  function giveUp() {
    press.abort()
    forget()
  }
  function lift(event: Event) {
    press.abort() // what is not set up by now, the tap opens sooner itself
    setTimeout(forget, TAKEN)
    // The browser takes a frame or two to make a click of a touch.
    if (event.type !== 'touchend' || !event.cancelable || event.timeStamp - timeStamp > LONG_PRESS) return
    event.preventDefault()
    event.target!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  const onMove = ({ clientX: x, clientY: y }: PointerEvent) => Math.hypot(x - clientX, y - clientY) > STILL && giveUp()
  // Not on the row: a message that comes now moves it, and then it hears no more of the finger.
  view!.addEventListener('pointermove', onMove, { signal })
  view!.addEventListener('pointercancel', giveUp, { signal })
  view!.addEventListener(pointerType === 'touch' ? 'touchend' : 'pointerup', lift, { signal, passive: false })
}

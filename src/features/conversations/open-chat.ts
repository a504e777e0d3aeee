import { HelloSource } from '@/base/enums'
import { throttle } from '@/base/timing'
import { ps } from '@/core/navigation'
import { hasJustScrolled } from '@/host/layout'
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
    hello: chat.friendRelationStatus ? 0 : undefined, // the device may not know of the friendship yet
    nickname: chat.remark,
    unreadCount: chat.unread || 0,
    peerPid: chat.peerPid,
    ...(chat.helloSource === HelloSource.KUOLIE && { helloSource: HelloSource.KUOLIE }),
  })
}

/** Opens the page of a conversation or a group; the app's throttle drops a second tap. */
export function openChat(chat: Chat) {
  throttle(() =>
    ps.assertLoginStatusAndDo(async () => {
      const here = pages.here()
      await whenReadAhead(chat.id)
      await here.go('navigateTo', linkTo(chat))
    }),
  )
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
export function expectChat(chat: Chat, down: PointerEvent) {
  const { clientX, clientY, timeStamp } = down
  // Several fingers at once are no tap, nor is one that stops the list.
  if (!down.isPrimary || hasJustScrolled(timeStamp)) return
  const view = down.view!
  const row = down.currentTarget as Element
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
    // The browser takes a frame or two to make a click of a touch, and makes it of whatever lies there by then.
    if (event.type !== 'touchend' || !event.cancelable || event.timeStamp - timeStamp > LONG_PRESS) return
    event.preventDefault()
    const tap = { bubbles: true, cancelable: true, detail: 1, clientX, clientY }
    if (row.isConnected) row.dispatchEvent(new MouseEvent('click', tap))
    else openChat(chat) // a message has taken it to the top of a list whose reader is further down
  }
  const onMove = ({ clientX: x, clientY: y }: PointerEvent) => Math.hypot(x - clientX, y - clientY) > STILL && giveUp()
  // Not on the row: a message that comes now moves it, and then it hears no more of the pointer.
  view.addEventListener('pointermove', onMove, { signal })
  view.addEventListener('pointercancel', giveUp, { signal })
  view.addEventListener('pointerdown', giveUp, { signal, capture: true }) // another finger: this one is on its way up
  // A touch, though, stays with what it began on, even when that has left the page.
  if (down.pointerType === 'touch') down.target!.addEventListener('touchend', lift, { signal, passive: false })
  else view.addEventListener('pointerup', lift, { signal })
}

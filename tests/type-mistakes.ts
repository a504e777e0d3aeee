import { chatApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import { events } from '@/host/events'
import { page, pages, readQuery, readQueryList } from '@/host/pages'

// Never run: the type check has to find each of these mistakes. Where it no longer does, the line above it fails.

export function opening(role: UserRole, path: string, isVideo: boolean) {
  void pages.open('pages/chat/chat-c2c', { sid: 's1', hello: 1, unreadCount: 3 })
  void pages.open('pages/chat/chat-search')
  void pages.open(isVideo ? 'pages/star/star-video-detail' : 'pages/star/star-post-detail', { id: '1' })

  // @ts-expect-error a misspelt path
  void pages.open('pages/chat/chat-serach')
  // @ts-expect-error paths begin without "/"
  void pages.open('/pages/chat/chat-search')
  // @ts-expect-error what arrives as text goes through `pages.go`
  void pages.open(path)
  // @ts-expect-error a missing query
  void pages.open('pages/chat/chat-c2c')
  // @ts-expect-error a missing key
  void pages.replace('pages/chat/chat-c2c-detail', { peerId: '1' })
  // @ts-expect-error an unknown key: here "my role id" is `meroleid`
  void pages.open('pages/my/my-grade-list', { meRoleId: '1' })
  // @ts-expect-error an id is a text
  void pages.open('pages/star/star-detail', { id: 1 })
  // @ts-expect-error none of the page's values
  void pages.open('pages/my/my-privacy-list', { type: 'hidden' })
  // @ts-expect-error a page without a query
  void pages.relaunch('pages/my/my-bag', { id: '1' })
  // @ts-expect-error a record of another kind
  void pages.open('pages/role/role-choose-avatar', { pathdata: role })
  // @ts-expect-error the second of the two wants another key
  void pages.open(isVideo ? 'pages/star/star-detail' : 'pages/bonds/bond-detail', { id: '1' })
  // @ts-expect-error no tab page
  void pages.switchTab('pages/chat/chat-search')
}

export function reading() {
  const { query } = page('pages/chat/chat-friend-list')
  const { type, name } = readQuery(query.gift)
  // @ts-expect-error an unknown key
  const { meRoleId } = query
  // @ts-expect-error no value of this key
  const isShared = query.from === 'share'
  // @ts-expect-error numbers arrive as text
  const isGreeting = page('pages/chat/chat-c2c').query.hello === 1
  // @ts-expect-error who reads the query names the page
  const unknown = page().query
  const [tag = ''] = readQueryList(page('pages/role/role-card').query.labelNames)
  // @ts-expect-error a list is no record
  const tags = readQuery(page('pages/role/role-card').query.labelNames).length
  return { tag, tags, type, name, meRoleId, isShared, isGreeting, unknown }
}

export function telling() {
  events.emit('FRIEND_DELETE', { meId: '1', peerId: '2' })

  // @ts-expect-error a misspelt event
  events.emit('FRIEND_DELETED', { meId: '1', peerId: '2' })
  // @ts-expect-error a missing argument
  events.emit('DONE_CHOOSE_STAR')
  // @ts-expect-error arguments of another event
  events.emit('FRIEND_DELETE', { sid: 's1' })
  // @ts-expect-error what the event does not tell
  events.on('groupRoleQuit', ({ userRoleId }) => userRoleId)
}

export async function asking() {
  const ignored = await chatApi.zovFriendAllIgnore()
  // @ts-expect-error the operation has no type for its reply
  return ignored.data.count
}

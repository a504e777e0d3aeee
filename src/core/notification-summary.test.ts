import { expect, it } from 'vitest'
import { resolveOfficialUnread, type OfficialState } from './notification-summary'

const chosen = (mode: OfficialState['mode'], baseline: number): OfficialState => ({
  mode,
  baseline,
  serverUnreadCount: baseline,
  latestMessageMarker: 'monday',
})

it.each([
  ['no choice', 3, undefined, 'monday', 3, 'server'],
  ['read, nothing new', 3, chosen('read', 3), 'monday', 0, 'read'],
  ['read, two more since', 5, chosen('read', 3), 'tuesday', 2, 'read'],
  ['read, the newest message replaced', 3, chosen('read', 3), 'tuesday', 1, 'unread'],
  ['marked unread', 3, chosen('unread', 3), 'monday', 1, 'unread'],
  ['read elsewhere and new since', 1, chosen('read', 3), 'monday', 0, 'read'],
  ['no number', 'x', undefined, undefined, 0, 'server'],
])('counts an official account: %s', (_, count, known, marker, unreadCount, mode) =>
  expect(resolveOfficialUnread(count, known, marker)).toMatchObject({ unreadCount, state: { mode } }),
)

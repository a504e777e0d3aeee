import type { CustomMessageType } from '@/base/enums'
import type { ExtraOf } from '@/messages/kinds'
import { canReach } from '../friends/shields'
import type { Notice } from '../messaging/service'
import { betweenRoles } from './between-roles'
import type { World } from '../world'
import { userRoleRow } from '../roles/user-roles'

export interface RoleNotice<K extends CustomMessageType = CustomMessageType> extends Pick<
  Notice,
  'text' | 'type' | 'payload'
> {
  from: string
  to: string
  kind: K
  extra?: ExtraOf<K>
  /** Further fields of the custom data itself. */
  fields?: Record<string, unknown>
}

/**
 * Tells two roles of something between them, in the name of the one who did it. Both accounts hear it, and neither where
 * that one can't reach the other.
 */
export function notifyRoles<K extends CustomMessageType>(
  { database, messaging }: Pick<World, 'database' | 'messaging'>,
  { from, to, kind, extra, fields, ...content }: RoleNotice<K>,
) {
  if (!canReach(database, from, to)) return
  const [sender, receiver] = [userRoleRow(database, from)!, userRoleRow(database, to)!]
  messaging.sendAs(sender.userId, {
    userID: receiver.userId,
    ...content,
    customData: {
      imMsgZovType: kind,
      ...betweenRoles(sender, receiver),
      ...fields,
      extra: JSON.stringify(extra ?? {}),
    },
  })
}

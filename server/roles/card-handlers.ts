import { profileRows } from '@/api/operations/profile'
import { userRoleRows } from '@/api/operations/user-roles'
import type { RoleLabel } from '@/api/records/role'
import { flag, text, texts } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import { picture } from '../media/pictures'
import { submitAvatar } from './avatar-reviews'
import { cardLabels } from './labels'
import { userRole } from './user-roles'
import { count } from '../tasks/progress'

const MOST_LABELS = 10
const LONGEST = 200

interface CardRow {
  labelIds: string
  signatureTitle: string
  signatureContent: string
}

function roleOr({ database, caller }: Call, id: unknown) {
  const role = userRole(database, text(id))
  if (!role || (role.isHide && role.userId !== caller?.id)) throw new Refusal('该角色不存在')
  return role
}

export const roleCards = answer(profileRows, {
  queryUserInfo: ({ userRoleId }, call) => ({
    userRoleInfo: roleOr(call, userRoleId),
    labels: call.database.all<RoleLabel>('select id, label from cardLabels order by position'),
    badgeImages: [],
  }),

  queryRoleCard({ userRoleId }, call) {
    const userRoleInfo = roleOr(call, userRoleId)
    const card = call.database.one<CardRow>('select * from roleCards where userRoleId = ?', userRoleInfo.id)
    return {
      userRoleInfo,
      tags: userRoleInfo.tags,
      badgeImages: [],
      labelList: cardLabels(call.database, card?.labelIds ?? '[]'),
      signatureTitle: card?.signatureTitle ?? '',
      signatureContent: card?.signatureContent ?? '',
    }
  },

  /** What is not told stays as it was. */
  saveRoleCard({ labelIds, roleDesc, signatureTitle, signatureContent }, call) {
    const { database, roleId } = call
    const chosen =
      labelIds === undefined ? undefined : cardLabels(database, JSON.stringify(texts(labelIds, MOST_LABELS)))
    const told = {
      labelIds: chosen && JSON.stringify(chosen.map(({ id }) => id)),
      signatureTitle: signatureTitle === undefined ? undefined : text(signatureTitle, 100),
      signatureContent: signatureContent === undefined ? undefined : text(signatureContent, 500),
    }
    if (roleDesc !== undefined) {
      database.run('update userRoles set signature = ? where id = ?', text(roleDesc, LONGEST), roleId)
    }
    database.run('insert or ignore into roleCards (userRoleId) values (?)', roleId)
    for (const [column, value] of Object.entries(told)) {
      if (value !== undefined) database.run(`update roleCards set ${column} = ? where userRoleId = ?`, value, roleId)
    }
    count(call, roleId, 'editCard')
  },
})

export const roleChanges = answer(userRoleRows, {
  modifyUserRoleInfo({ headIcon, isRecoverHead, ...changes }, call) {
    const { database, settings, account, roleId } = call
    const pictures = { headBg: picture(settings, changes.headBg), cardBg: picture(settings, changes.cardBg) }
    const address = picture(settings, headIcon)
    database.transaction(() => {
      for (const column of ['signature', 'tags'] as const) {
        const value = changes[column]
        if (value === undefined) continue
        database.run(`update userRoles set ${column} = ? where id = ?`, text(value, LONGEST), roleId)
      }
      for (const [column, address] of Object.entries(pictures)) {
        if (address) database.run(`update userRoles set ${column} = ? where id = ?`, address, roleId)
      }
      if (flag(isRecoverHead)) database.run("update userRoles set headBg = '' where id = ?", roleId)
      if (address) submitAvatar(database, account, { userRoleId: roleId, headIconUrl: address, isOwn: true })
    })
    count(call, roleId, 'editRole')
  },
})

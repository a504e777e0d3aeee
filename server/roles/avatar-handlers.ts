import { avatarRows } from '@/api/operations/avatars'
import { userRoleRows } from '@/api/operations/user-roles'
import { flag, pageOf, text, whole } from '../arguments'
import type { Database } from '../database'
import { answer, Refusal, type Call } from '../handler'
import { isPicture } from '../media/pictures'
import { count } from '../tasks/progress'
import { countToday, DAILY, showAvatar, submitAvatar } from './avatar-reviews'

/** An avatar that the role wore before stays one of its last. */
const KEPT = 5

const former = (database: Database, userRoleId: string) =>
  database.all<{ id: string; headIconUrl: string }>(
    'select id, headIconUrl from formerAvatars where userRoleId = ? order by createdAt desc limit ?',
    userRoleId,
    KEPT,
  )

function wear(call: Call, headIconUrl?: string) {
  if (!headIconUrl) throw new Refusal('该头像已下线，换一个吧')
  showAvatar(call.database, call.roleId, headIconUrl)
  count(call, call.roleId, 'editRole')
}

export const avatars = answer(avatarRows, {
  selectListByRoleId: (args, { database }) =>
    pageOf(
      database.all<{ id: string; headIconUrl: string }>(
        'select id, headIconUrl from roleAvatars where roleId = ? order by position',
        text(args.roleId),
      ),
      args,
    ),

  roleHeadtHistoryList: (_, { database, roleId }) => ({ dataList: former(database, roleId) }),

  roleHeadtHistorychooseAvatar: ({ historyHeadId }, call) =>
    wear(call, former(call.database, call.roleId).find(({ id }) => id === text(historyHeadId))?.headIconUrl),

  changeAvatar: ({ roleHeadEntrepotId }, call) =>
    wear(
      call,
      call.database.one<{ headIconUrl: string }>(
        `select headIconUrl from roleAvatars join userRoles on userRoles.roleId = roleAvatars.roleId
         where roleAvatars.id = ? and userRoles.id = ?`,
        text(roleHeadEntrepotId),
        call.roleId,
      )?.headIconUrl,
    ),

  /** For the library of the character that the role plays. */
  uploadHeadEntrepot({ headIconUrl }, { database, settings, account, roleId }) {
    if (!isPicture(settings, text(headIconUrl))) throw new Refusal('头像上传不可为空')
    return submitAvatar(database, account, { userRoleId: roleId, headIconUrl: text(headIconUrl), isOwn: false })
  },

  getexamineList: (args, { database, roleId }) =>
    pageOf(
      database.all<{ headIconUrl: string; roleName: string; descr: string; status: number }>(
        `select headIconUrl, roles.name as roleName, roles.descr, status from avatarReviews
         join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
         where userRoleId = ? and not isOwn order by avatarReviews.createdAt desc`,
        roleId,
      ),
      args,
    ),
})

export const avatarLimits = answer(userRoleRows, {
  /** `type` 1: pictures of one's own, 2: those for a library. */
  checkUploadImage({ type }, { database, account }) {
    const isOwn = whole(type, 1) === 1
    const dayCount = countToday(database, account.id, isOwn)
    const pass = flag(dayCount < (isOwn ? DAILY.own : DAILY.library)) === 1
    return { pass, dayCount, dayLimit: DAILY.own, dayUploadLimit: DAILY.library }
  },
})

import { randomInt } from 'node:crypto'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { roleId as newUserRoleId } from '../ids'
import { showAvatar } from './avatar-reviews'
import { selectUserRoles, userRole } from './user-roles'

/** How many roles an account may play at once; hidden ones don't count. */
export const ROLE_LIMIT = 30

interface CatalogueRole {
  id: string
  type: number
  headIcon: string
  planetId: string
  createrUserId: string | null
  canBePlayedOthers: 0 | 1
}

/** The avatar a user picks for the role: from the role's library, or one that it showed before. */
interface AvatarChoice {
  libraryId: string
  formerId: string
}

export const countRoles = (database: Database, userId: string) =>
  database.one<{ count: number }>('select count(*) as count from userRoles where userId = ? and not isHide', userId)!
    .count

export const mayPlay = (
  role: Pick<CatalogueRole, 'type' | 'createrUserId' | 'canBePlayedOthers'>,
  userId: string | undefined,
) => role.type === ROLE_CREATE_TYPE.IP || role.createrUserId === userId || Boolean(role.canBePlayedOthers)

/** The public id of a role: eight digits that nobody has. */
function freePid(database: Database): string {
  const pid = String(randomInt(10_000_000, 99_999_999))
  return database.one('select 1 from userRoles where pid = ?', pid) ? freePid(database) : pid
}

const chosenAvatar = (database: Database, roleId: string, userRoleId: string, { libraryId, formerId }: AvatarChoice) =>
  database.one<{ headIconUrl: string }>(
    `select headIconUrl from roleAvatars where id = ? and roleId = ?
     union all select headIconUrl from formerAvatars where id = ? and userRoleId = ?`,
    libraryId,
    roleId,
    formerId,
    userRoleId,
  )?.headIconUrl

export function addToAccount(database: Database, userId: string, role: Pick<CatalogueRole, 'id' | 'headIcon'>) {
  const id = newUserRoleId()
  database.run('update roles set userCount = userCount + 1 where id = ?', role.id)
  const { userCount } = database.one<{ userCount: number }>('select userCount from roles where id = ?', role.id)!
  database.insert('userRoles', {
    id,
    userId,
    roleId: role.id,
    pid: freePid(database),
    userNum: userCount,
    roleHeadIcon: role.headIcon,
    createdAt: Date.now(),
  })
  showAvatar(database, id, role.headIcon)
  return id
}

/** Makes a role of the catalogue the account's current one; a role that it hid comes back. */
export function takeOn(database: Database, account: Account, roleId: string, avatar: AvatarChoice) {
  return database.transaction(() => {
    const role = database.one<CatalogueRole>('select * from roles where id = ?', roleId)
    if (!role) throw new Refusal('该角色不存在')
    const [known] = selectUserRoles(database, 'where userId = ? and roleId = ?', account.id, roleId)
    if (!known && !mayPlay(role, account.id)) throw new Refusal('该角色暂不允许他人扮演')
    if ((!known || known.isHide) && countRoles(database, account.id) >= ROLE_LIMIT) {
      throw new Refusal(`最多同时扮演${ROLE_LIMIT}个角色`)
    }
    const isNewPlanet = !selectUserRoles(database, 'where userId = ? and planetId = ?', account.id, role.planetId)
      .length
    const id = known?.id ?? addToAccount(database, account.id, role)
    database.run('update userRoles set isHide = 0, playedAt = ? where id = ?', Date.now(), id)
    database.run('update accounts set currentRoleId = ? where id = ?', id, account.id)

    const headIcon = chosenAvatar(database, roleId, id, avatar)
    // The app names a face also when the user has left the one that the role wears.
    if (headIcon && headIcon !== known?.roleHeadIcon) showAvatar(database, id, headIcon)
    return {
      ...userRole(database, id)!,
      isShowNewPlanet: isNewPlanet ? (1 as const) : (0 as const),
      isShowUserNum: known ? (0 as const) : (1 as const),
    }
  })
}
